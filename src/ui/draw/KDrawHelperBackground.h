#pragma once

#include "platform/Export.h"
#include "ui/draw/KDrawHelperArguments.h"

class QPainter;
class QStyleOption;

namespace KDrawHelper {

class NuvoLayerPainter;

// The face of nearly every widget: background, images, border and focus line of a theme class in the option's
// state. A class that the theme doesn't know, or for which it says "disableDrawBackground", is drawn only
// with colours of the caller's own.
CORVANE_EXPORT void drawBackGround(QPainter* painter, const QRect& rect, const QString& themeClass,
                                   const QStyleOption* option, const KDrawBackGroundExArgs& args = {});
// The same, unless the painter has a way of its own to draw the background.
CORVANE_EXPORT void drawBackGround(NuvoLayerPainter* painter, const QRect& rect, const QString& themeClass,
                                   const QStyleOption* option, const KDrawBackGroundExArgs& args = {});

} // namespace KDrawHelper
