/*
 * Draws the frame around a row of segments and supplies the segment class through createButton().
 */
#include "ui/composite/navigation/NuvoSegmentedController.h"

#include "ui/composite/navigation/NuvoSegmentedControllerItem.h"
#include "ui/draw/DesignPixels.h"

NuvoSegmentedController::NuvoSegmentedController(QWidget* parent)
    : NuvoButtonGroup(parent)
{
    const int margin = scaled(2);
    setContentsMargins(margin, margin, margin, margin);
    applyThemeClass(QStringLiteral("NuvoSegmentedController"));
    // Has to follow applyThemeClass(). Without a theme class name, the fallback background is a
    // near-black with alpha 13 of 255, about 5%.
    if (getThemeClassName().isEmpty()) {
        QPalette palette = this->palette();
        palette.setColor(QPalette::Window, QColor(13, 13, 13, 13));
        setPalette(palette);
        setFallbackBackgroundEnabled(true);
    }
}

NuvoSegmentedController::~NuvoSegmentedController() = default;

NuvoButtonGroupItem* NuvoSegmentedController::createButton()
{
    return new NuvoSegmentedControllerItem(this);
}

#include "moc_NuvoSegmentedController.cpp"
