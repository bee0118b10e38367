/*
 * Shows an SVG picture on a ground in the skin's colour while a page loads. The constructor puts
 * the picture into a layout, and paintEvent() fills the area behind it.
 */
#include "web/containers/webwidget/KSvgSkeletonWidget.h"

#include "ui/controls/KSvgWidget.h"
#include "ui/draw/DesignPixels.h"

#include <QFileInfo>
#include <QPainter>
#include <QVBoxLayout>

using namespace KDrawHelper;

KSvgSkeletonWidget::KSvgSkeletonWidget(const QString& svgPath, const QMargins& margins, QWidget* parent)
    : QWidget(parent)
{
    // Leaves the widget without a layout or picture, so only the ground is painted.
    if (!isValidSvgFile(svgPath))
        return;
    auto* const layout = new QVBoxLayout(this);
    layout->setSpacing(0);
    layout->setContentsMargins(Scaling::dpiScaledMargins(margins));
    layout->addWidget(new KSvgWidget(svgPath, this));
}

KSvgSkeletonWidget::~KSvgSkeletonWidget() = default;

bool KSvgSkeletonWidget::isValidSvgFile(const QString& path)
{
    const QFileInfo file(path);
    // Checks only that the file exists and how its name ends, not its content. "a.SVG" passes, and
    // "a.svg.txt" doesn't.
    return file.isFile() && file.suffix().compare("svg", Qt::CaseInsensitive) == 0;
}

// Reads the colour each time, because the skin may change while the page loads.
void KSvgSkeletonWidget::paintEvent(QPaintEvent*)
{
    const QColor usual = isDarkSkin() ? QColor(0x33, 0x33, 0x33) : QColor(Qt::white);
    // The inner call supplies the fallback for the outer one: "CommonPalette" comes first, then
    // "CommonThemePalette", then the fixed colour for a dark or light skin.
    const QColor ground =
        getColorFromTheme("CommonPalette", "zq-color-background-top",
                          getColorFromTheme("CommonThemePalette", "zq-color-background-top", usual));
    QPainter(this).fillRect(rect(), ground);
}

#include "moc_KSvgSkeletonWidget.cpp"
