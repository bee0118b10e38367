#pragma once

#include "platform/Export.h"
#include "ui/draw/KDrawHelperArguments.h"

class QIcon;
class QPainter;
class QStyleOption;

namespace KDrawHelper {

// The theme's images of a class: "bgImage" and over it "bgImage_1" to "bgImage_9", each placed as its own
// hints say. False when the theme has no "bgImage" for the option's state, or the rectangle is too low for
// it.
CORVANE_EXPORT bool drawMultiStateImage(QPainter* painter, const QRect& rect, const QString& themeClass,
                                        const QStyleOption* option, const KDrawBackGroundExArgs& args = {});

// An icon in the mode of the option's state; with fallbackToNormal, in the normal one where it lacks that
// mode.
CORVANE_EXPORT void drawIcon(QPainter* painter, const QRect& rect, const QIcon& icon,
                             const QStyleOption* option, bool fallbackToNormal = false,
                             const QString& themeClass = QString());

} // namespace KDrawHelper
