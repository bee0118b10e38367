/*
 * Paints a checked button with the theme's "selected-" properties and leaves other cases, null
 * arguments included, to NuvoButton.
 */
#include "ui/controls/NuvoCheckButton.h"

#include "ui/draw/KDrawHelperBackground.h"
#include "ui/draw/style/KStyleOptionLiteButton.h"

#include <QPainter>

void NuvoCheckButton::drawBackground(QPainter* painter, const KStyleOptionLiteButton* option,
                                     const QRect& rect) const
{
    if (!option || !(option->state & QStyle::State_Selected) || !painter || !rect.isValid()) {
        NuvoButton::drawBackground(painter, option, rect);
        return;
    }
    KDrawHelper::KDrawBackGroundExArgs args = prepareBackground(painter, *option, rect);
    args.propPrefix += "selected-";
    // The prefix already stands for the checked state, so the copy drops that flag but keeps
    // others, such as hover.
    KStyleOptionLiteButton unselected = *option;
    unselected.state &= ~QStyle::State_Selected;
    KDrawHelper::drawBackGround(painter, rect, option->themeClass, &unselected, args);
    painter->setRenderHint(QPainter::Antialiasing, false);
}
