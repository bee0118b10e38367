/*
 * Paints an arrow button in two layers, first the themed background and then the icon centred on
 * it. The option supplies rectangle, rounding and icon, while the widget's class name selects the
 * theme values.
 */
#include "ui/draw/style/KScrollWidgetArrowDrawer.h"

#include "ui/draw/DesignPixels.h"
#include "ui/draw/KDrawHelperBackground.h"
#include "ui/draw/KDrawHelperImage.h"
#include "ui/draw/kuiopt.h"
#include "ui/draw/style/KStyleOptionScrollWidgetArrow.h"

#include <QPainter>
#include <QWidget>

KScrollWidgetArrowDrawer::~KScrollWidgetArrowDrawer() = default;

void KScrollWidgetArrowDrawer::draw(const QStyleOption* option, QPainter* painter,
                                    const QWidget* widget) const
{
    // The cast gives null for an option of another type, and then nothing is drawn.
    const auto* arrow = qstyleoption_cast<const KStyleOptionScrollWidgetArrow*>(option);
    if (!arrow || !painter || !widget)
        return;
    const QString themeClass = widget->metaObject()->className();

    KDrawHelper::KDrawBackGroundExArgs look;
    look.roundFlags = arrow->roundFlags;
    look.radius = scaledHint(themeClass, QStringLiteral("borderRadius"));
    // Smooths the edges just for rounded corners; a radius of 0 keeps straight edges sharp.
    painter->setRenderHint(QPainter::Antialiasing, look.radius > 0);
    KDrawHelper::drawBackGround(painter, arrow->rect, themeClass, option, look);
    // Switches the hint off whatever it was before, so a caller that needs it must set it again.
    painter->setRenderHint(QPainter::Antialiasing, false);
    KDrawHelper::drawIcon(painter, kuiopt::calcCenterRect(arrow->rect, arrow->iconSize), arrow->icon, option,
                          true);
}
