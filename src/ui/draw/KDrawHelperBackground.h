#pragma once

#include "platform/Export.h"
#include "ui/draw/KDrawHelperArguments.h"

class QPainter;
class QStyleOption;

namespace KDrawHelper {

class NuvoLayerPainter;

// Draws the background, images, border and focus line of a theme class in the option's state. If the theme
// doesn't have the class, or has its hint "disableDrawBackground", draws nothing unless `args` has colours.
CORVANE_EXPORT void drawBackGround(QPainter* painter, const QRect& rect, const QString& themeClass,
                                   const QStyleOption* option, const KDrawBackGroundExArgs& args = {});
// Draws the background with the painter's drawLayer() if the painter supports that. Otherwise, draws it with
// the function for a QPainter.
CORVANE_EXPORT void drawBackGround(NuvoLayerPainter* painter, const QRect& rect, const QString& themeClass,
                                   const QStyleOption* option, const KDrawBackGroundExArgs& args = {});

} // namespace KDrawHelper
