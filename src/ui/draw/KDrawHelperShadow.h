#pragma once

#include "platform/Export.h"
#include "ui/draw/KDrawHelperArguments.h"
#include "ui/draw/KDrawHelperProperty.h"

class QPainter;

// Soft shadows made of gradients, without blurring an image.
namespace KDrawHelper {

// Draws a shadow in args.rect. Missing values are read from the theme class of `args`.
CORVANE_EXPORT void drawShadowBorder(QPainter* painter, const KDrawShadowArgs& args);
// Draws the shadow of a theme class between the edges of `rect` and the margins.
CORVANE_EXPORT void drawShadowBorder(QPainter* painter, const QString& themeClass, const QRect& rect,
                                     const QMargins& margins);

// Returns the margins that a widget needs for its shadow.
CORVANE_EXPORT QMargins contentsMarginsOfShadow(const KDrawShadowArgs& args);
CORVANE_EXPORT QMargins contentsMarginsOfShadow(const QString& themeClass);

// Draws the background of a list item that is under the mouse, pressed, selected or focused. Draws nothing in
// other states.
CORVANE_EXPORT void drawListItemBackground(QPainter* painter, const QString& themeClass, const QRect& rect,
                                           State state, int radius);

} // namespace KDrawHelper
