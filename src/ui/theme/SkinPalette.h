#pragma once

#include "platform/Export.h"

class QFont;

// The colours and font sizes of standard Qt widgets, from the theme class "QApplication". Its properties are
// named after the roles of a palette ("window", "base", "highlightedText"), with "-disable" for disabled
// widgets and "-inactive" for widgets without the focus.
namespace SkinPalette {

void applyToApplication();
// Applies the skin's palette again if the desktop has replaced it by its own, as Plasma does when the user
// changes its colours, or if the program has gone back to the style's standard palette or to that of an
// earlier skin. If the program has set colours of its own, keeps them.
void replaceDesktops();
// Sets the application's font in the theme's sizes, multiplied by the screen's DPI and scalingFactor, so that
// standard widgets match the toolkit's. If the user has chosen a font for all programs, uses it instead of
// `font`.
void applyFont(const QFont& font, double scalingFactor);
// Returns the font with its size in points. With a size in pixels, text widgets can't zoom, and printed texts
// are tiny.
CORVANE_PART_EXPORT QFont inPoints(QFont font);

} // namespace SkinPalette
