#pragma once

#include "platform/Export.h"

class QFont;

// The colours and font sizes of standard Qt widgets, from the theme class "QApplication". Its properties are
// named after the roles of a palette ("window", "base", "highlightedText"), with "-disable" for disabled
// widgets and "-inactive" for widgets without the focus.
namespace SkinPalette {

void applyToApplication();
// Sets the application's font in the theme's sizes, multiplied by the screen's DPI and scalingFactor, so that
// standard widgets match the toolkit's. If the user has chosen a font for all programs, uses it instead of
// `font`.
void applyFont(const QFont& font, double scalingFactor);
// Returns the font with its size in points. Qt's text widgets can't zoom if it is in pixels.
CORVANE_PART_EXPORT QFont inPoints(QFont font);

} // namespace SkinPalette
