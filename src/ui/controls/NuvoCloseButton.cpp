/*
 * Provides a small close button that shows either a picture or a cross drawn with two lines. The
 * constructor fixes the size and may load the picture; at each paint, drawIcon() checks whether
 * the icon has one and otherwise draws the cross in the theme's text colour for the current state.
 */
#include "ui/controls/NuvoCloseButton.h"

#include "ui/draw/KDrawHelperProperty.h"
#include "ui/draw/Scaling.h"
#include "ui/draw/kuiopt.h"
#include "ui/draw/style/KStyleOptionLiteButton.h"
#include "ui/icons/IconPictures.h"
#include "ui/icons/KDrawHelperIcon.h"

#include <QPainter>

namespace {

// The line's thickness: two pixels along the edge of the cross.
constexpr double LineWidth = 1.4;

QColor usualCrossColor(QStyle::State state)
{
    // The order matters: disabled wins over pressed, and pressed over hover. Against the usual
    // gray, hover is lighter and pressed is darker.
    if (!(state & QStyle::State_Enabled))
        return QColor(Qt::lightGray).lighter(120);
    if (state & (QStyle::State_Sunken | QStyle::State_Selected))
        return Qt::darkGray;
    return state & QStyle::State_MouseOver ? Qt::lightGray : Qt::gray;
}

} // namespace

NuvoCloseButton::NuvoCloseButton(QWidget* parent, bool withIcon)
    : NuvoButton(parent, NuvoThemeSupports::ST_Custom)
{
    setIconSize(Scaling::dpiScaledSize(16, 16));
    setContentsMargins(0, 0, 0, 0);
    // A 16-pixel icon in 24 pixels leaves 4 on each side, before scaling.
    setFixedSize(Scaling::dpiScaledSize(24, 24));
    // The surface flag is read only here, so a later change doesn't swap the picture.
    if (withIcon)
        setIcon(KDrawHelper::loadIcon(
            getThemeSupports()->getCleanSurfaceFlag()
                ? "clean_dialogbox_close_s_16;clean_dialogbox_close_s_16;clean_dialogbox_close_s_16;"
                  "clean_dialogbox_close_s_16;"
                : "dialogbox_close_s_16;dialogbox_close_s_16;dialogbox_close_s_16;"
                  "dialogbox_close_s_16_disable;"));
    applyThemeClass("NuvoCloseButton");
    // The button has no text that a screen reader could use.
    setAccessibleName(tr("Close"));
}

// Without a theme class, the button uses the general style.
void NuvoCloseButton::initStyleOption(KStyleOptionLiteButton& option) const
{
    NuvoButton::initStyleOption(option);
    option.enforcedGeneralStyle = option.themeClass.isEmpty();
    if (option.themeClass.isEmpty())
        option.borderVisible = false;
}

void NuvoCloseButton::drawIcon(QPainter* painter, const KStyleOptionLiteButton* option,
                               const QRect& rect) const
{
    if (!painter || !option || rect.isEmpty())
        return;
    if (hasPicture(icon())) {
        NuvoButton::drawIcon(painter, option, rect);
        return;
    }
    const QColor color = KDrawHelper::getColorFromTheme(
        option->themeClass, KDrawHelper::attachPropState("text", option), usualCrossColor(option->state));
    painter->save();
    painter->setRenderHint(QPainter::Antialiasing);
    painter->setPen(QPen(color, Scaling::dpiScaled(LineWidth)));
    // The cross covers the middle half: a 16 by 16 rectangle gives an 8 by 8 square. QRectF puts
    // the right corners at x + width, where QRect would be one pixel short.
    const QRectF square = kuiopt::calcCenterRect(rect, (QSizeF(rect.size()) / 2).toSize());
    painter->drawLine(square.topLeft(), square.bottomRight());
    painter->drawLine(square.topRight(), square.bottomLeft());
    painter->restore();
}

#include "moc_NuvoCloseButton.cpp"
