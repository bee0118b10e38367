#pragma once

#include "platform/Export.h"

#include <QColor>
#include <QString>

// Colours and hints as text, for theme files, configuration, style sheets and web pages.
namespace KDrawHelper {

// "#rrggbb", "#rrggbbaa", or "class::property" for a colour of the current skin. Anything else is an invalid
// colour.
CORVANE_EXPORT QColor stringToColor(const QString& text);
// Qt's colour name in the first seven characters; a text of nine characters ends with two hexadecimal digits
// of alpha.
QColor colorFromNameAndAlpha(const QString& text);
// A decimal number, or "class::property" for a hint of the current skin. Anything else is 0.
CORVANE_EXPORT int stringToHint(const QString& text, int fallback);

// "#rrggbb" or, with alpha, "#rrggbbaa".
CORVANE_EXPORT QString colorToString(const QColor& color, bool withAlpha);
// "rgba(r, g, b, a)": alpha from 0 to 1 for CSS, from 0 to 255 for Qt's style sheets.
CORVANE_EXPORT QString colorToCssRgba(const QColor& color);
CORVANE_EXPORT QString colorToQssRgba(const QColor& color);
// An empty text is transparent, one that doesn't parse an invalid colour.
CORVANE_EXPORT QColor cssRgbaToColor(const QString& text);

} // namespace KDrawHelper
