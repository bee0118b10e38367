#include "ui/windows/NuvoContentDlgButton.h"

#include "ui/draw/DesignPixels.h"
#include "ui/draw/style/KStyleOptionLiteButton.h"
#include "ui/draw/style/NuvoStyle.h"

namespace {

QMargins usualMargins(NuvoThemeSupports::SizeType sizeType)
{
    if (sizeType == NuvoThemeSupports::ST_Custom)
        return QMargins();
    const int vertical = sizeType == NuvoThemeSupports::ST_Large ? 5 : 2;
    return Scaling::dpiScaledMargins(12, vertical, 12, vertical);
}

} // namespace

NuvoContentDlgButton::NuvoContentDlgButton(QWidget* parent, NuvoThemeSupports::SizeType sizeType)
    : NuvoButton(parent, sizeType)
{
    if (qobject_cast<const NuvoStyle*>(style()))
        return;
    getThemeSupports()->setBorderRadius(scaled(5), false);
    QWidget::setContentsMargins(usualMargins(sizeType));
}

// Short texts have equally wide buttons.
QSize NuvoContentDlgButton::sizeHint() const
{
    constexpr QStyle::PixelMetric leastWidth = QStyle::PixelMetric(QStyle::PM_CustomBase + 25);
    return NuvoButton::sizeHint().expandedTo(QSize(style()->pixelMetric(leastWidth, nullptr, this), 0));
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

void NuvoContentDlgButton::updateContentsMargins()
{
    if (qobject_cast<const NuvoStyle*>(style()))
        NuvoButton::updateContentsMargins();
    else
        QWidget::setContentsMargins(usualMargins(sizeType()));
}
