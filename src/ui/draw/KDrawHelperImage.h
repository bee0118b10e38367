#pragma once

#include "platform/Export.h"
#include "ui/draw/KDrawHelperArguments.h"

class QIcon;
class QPainter;
class QStyleOption;

namespace KDrawHelper {

// Draws the theme's images of a class: "bgImage", then "bgImage_1" to "bgImage_9", each in the position of
// its hints. Returns false if the theme has no "bgImage" for the option's state, or the rectangle isn't high
// enough.
CORVANE_EXPORT bool drawMultiStateImage(QPainter* painter, const QRect& rect, const QString& themeClass,
                                        const QStyleOption* option, const KDrawBackGroundExArgs& args = {});

// Draws an icon in the mode of the option's state. If fallbackToNormal is set and the icon has no image for
// that mode, draws the normal one.
CORVANE_EXPORT void drawIcon(QPainter* painter, const QRect& rect, const QIcon& icon,
                             const QStyleOption* option, bool fallbackToNormal = false,
                             const QString& themeClass = QString());

} // namespace KDrawHelper
