/*
 * Draws the sign of a button that raises or lowers a value, from an icon if there is a picture for
 * it and otherwise from plain strokes. The type given at construction selects both the sign and
 * the accessible name.
 */
#include "ui/controls/KSliderActionButton.h"

#include "ui/controls/IndicatorColor.h"
#include "ui/draw/DesignPixels.h"
#include "ui/draw/kuiopt.h"
#include "ui/draw/style/KStyleOptionLiteButton.h"
#include "ui/icons/IconPictures.h"
#include "ui/icons/KDrawHelperIcon.h"

#include <QPainter>

// The type is a plain int: with a value other than Plus or Minus, the button gets no accessible
// name and drawIcon() paints nothing.
KSliderActionButton::KSliderActionButton(QWidget* parent, int type)
    : NuvoButton(parent, NuvoThemeSupports::ST_Small)
    , m_type(type)
{
    setContentsMargins(0, 0, 0, 0);
    if (type == Plus)
        setAccessibleName(tr("Increase"));
    else if (type == Minus)
        setAccessibleName(tr("Decrease"));
}

void KSliderActionButton::drawIcon(QPainter* painter, const KStyleOptionLiteButton* option,
                                   const QRect& rect) const
{
    if (!painter || !option || !rect.isValid() || (m_type != Plus && m_type != Minus))
        return;
    QString name = m_type == Plus ? "button_stroke_plus" : "button_stroke_minus";
    if (getThemeSupports()->getCleanSurfaceFlag())
        name.prepend("clean_");
    const QIcon icon = KDrawHelper::loadIcon(name, this, KDrawHelper::IconDimensionLarge);
    const QSize size = Scaling::dpiScaledSize(16, 16);
    if (hasPicture(icon)) {
        icon.paint(painter, kuiopt::calcCenterRect(rect, size), Qt::AlignCenter,
                   isEnabled() ? QIcon::Normal : QIcon::Disabled);
        return;
    }

    // The drawn sign is half as large as the icon: 8 by 8 design pixels with strokes of 2. Both
    // signs share the first stroke, and the plus adds a second one across it.
    const QRect sign = kuiopt::calcCenterRect(rect, size / 2);
    const QColor color = defaultIndicatorColor(option->themeClass, isEnabled());
    const int lineWidth = scaled(2);
    painter->fillRect(kuiopt::calcVCenterRect(sign, lineWidth), color);
    if (m_type == Plus)
        painter->fillRect(kuiopt::calcHCenterRect(sign, lineWidth), color);
}
