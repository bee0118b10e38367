#pragma once

#include "platform/Export.h"
#include "ui/draw/KDrawHelperArguments.h"
#include "ui/draw/KDrawHelperProperty.h"

class QPainter;

// Soft shadows made of gradients, without blurring an image.
namespace KDrawHelper {

// Fills the record's rectangle; what it leaves open comes from its theme class.
CORVANE_EXPORT void drawShadowBorder(QPainter* painter, const KDrawShadowArgs& args);
// The class's shadow in the band that the margins leave inside the rectangle.
CORVANE_EXPORT void drawShadowBorder(QPainter* painter, const QString& themeClass, const QRect& rect,
                                     const QMargins& margins);

// The room that a widget leaves around itself for its shadow.
CORVANE_EXPORT QMargins contentsMarginsOfShadow(const KDrawShadowArgs& args);
CORVANE_EXPORT QMargins contentsMarginsOfShadow(const QString& themeClass);

// The background of a list item that is under the mouse, pressed, selected or focused. Other states have
// none.
CORVANE_EXPORT void drawListItemBackground(QPainter* painter, const QString& themeClass, const QRect& rect,
                                           State state, int radius);

} // namespace KDrawHelper
