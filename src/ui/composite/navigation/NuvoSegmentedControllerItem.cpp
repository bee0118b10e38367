/*
 * Gives a segment its arrow style, its fallback colors and margins that follow its content and
 * size type. The constructor calculates the margins last, after the style and arrow size have been
 * set.
 */
#include "ui/composite/navigation/NuvoSegmentedControllerItem.h"

#include "ui/draw/DesignPixels.h"
#include "ui/draw/style/KStyleOptionLiteButton.h"

NuvoSegmentedControllerItem::NuvoSegmentedControllerItem(QWidget* parent)
    : NuvoButtonGroupItem(parent)
{
    setUseSplittedStyle(true);
    setSpacing(scaled(2));
    setArrowSize(presetArrowSize());
    applyThemeClass(QStringLiteral("NuvoSegmentedControllerItem"));
    if (getThemeClassName().isEmpty()) {
        QPalette palette = this->palette();
        // This overload sets the color for all color groups, so the white for the active group
        // must come after it.
        palette.setColor(QPalette::Window, QColor(13, 13, 13, 13));
        palette.setColor(QPalette::Active, QPalette::Window, Qt::white);
        setPalette(palette);
        enforceGeneralStyle(true);
    }
    NuvoSegmentedControllerItem::updateContentsMargins();
}

NuvoSegmentedControllerItem::~NuvoSegmentedControllerItem() = default;

QSize NuvoSegmentedControllerItem::presetArrowSize() const
{
    return Scaling::dpiScaledSize(16, 16);
}

void NuvoSegmentedControllerItem::updateContentsMargins()
{
    if (!hasAutomaticMargins())
        return;
    KStyleOptionLiteButton option;
    initStyleOption(option);
    const bool isSmall = sizeType() == NuvoThemeSupports::ST_Small;
    const bool hasArrow = option.arrowType != Qt::NoArrow;
    QMargins margins;
    // An icon with an arrow is spaced like a text. The arrow's side is narrower: 12, 3, 8, 3
    // instead of 12, 3, 12, 3 at the usual size. With neither text nor icon, the margins stay 0.
    if (!option.text.isEmpty() || (!option.icon.isNull() && hasArrow))
        margins = isSmall ? QMargins(8, 2, hasArrow ? 4 : 8, 2) : QMargins(12, 3, hasArrow ? 8 : 12, 3);
    else if (!option.icon.isNull())
        margins = isSmall ? QMargins(4, 4, 4, 4) : QMargins(6, 6, 6, 6);
    QWidget::setContentsMargins(Scaling::dpiScaledMargins(margins));
}

#include "moc_NuvoSegmentedControllerItem.cpp"
