#pragma once

#include "platform/Export.h"

#include <QColor>
#include <QString>

// Conversions between values and strings, for theme files, configuration, style sheets and web pages.
namespace KDrawHelper {

// Returns the colour of "#rrggbb", "#rrggbbaa", or "class::property" in the current skin. Returns an invalid
// colour for any other string.
CORVANE_EXPORT QColor stringToColor(const QString& text);
// Returns the colour of "#rrggbb" or "#rrggbbaa", or of a colour name of up to seven letters that Qt knows.
QColor colorFromNameAndAlpha(const QString& text);
// Returns the value of a decimal number, or 0 for other text. For "class::property", returns the hint of the
// current skin, or `fallback` if it has none.
CORVANE_EXPORT int stringToHint(const QString& text, int fallback);

// Returns "#rrggbb" or, if withAlpha is set, "#rrggbbaa".
CORVANE_EXPORT QString colorToString(const QColor& color, bool withAlpha);
// Returns "rgba(r, g, b, a)" for CSS, with an alpha from 0 to 1.
CORVANE_EXPORT QString colorToCssRgba(const QColor& color);
// Returns "rgba(r, g, b, a)" for Qt's style sheets, with an alpha from 0 to 255.
CORVANE_EXPORT QString colorToQssRgba(const QColor& color);
// Returns the colour of a CSS "rgba(...)" string: transparent for an empty one, and an invalid colour for one
// that can't be parsed.
CORVANE_EXPORT QColor cssRgbaToColor(const QString& text);

} // namespace KDrawHelper
