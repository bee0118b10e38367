/*
 * Keeps the dialog's buttons at a least width taken from the style, unless shrinkable() lets them
 * go below it.
 */
#include "ui/windows/NuvoContentDlgButton.h"

#include "ui/draw/style/KStyleOptionLiteButton.h"
#include "ui/draw/style/StyleMetric.h"

NuvoContentDlgButton::NuvoContentDlgButton(QWidget* parent, NuvoThemeSupports::SizeType sizeType)
    : NuvoButton(parent, sizeType)
{}

// Buttons with short texts have the same width.
QSize NuvoContentDlgButton::sizeHint() const
{
    // The height of 0 leaves the base class's height unchanged, because expandedTo() takes the
    // larger value for width and height separately.
    constexpr QStyle::PixelMetric leastWidth = QStyle::PixelMetric(QStyle::PM_CustomBase + 25);
    return NuvoButton::sizeHint().expandedTo(QSize(styleMetric(this, leastWidth), 0));
}

QSize NuvoContentDlgButton::minimumSizeHint() const
{
    return shrinkable() ? NuvoButton::minimumSizeHint() : sizeHint();
}

void NuvoContentDlgButton::initStyleOption(KStyleOptionLiteButton& option) const
{
    NuvoButton::initStyleOption(option);
    option.enforcedGeneralStyle = option.themeClass.isEmpty();
}
