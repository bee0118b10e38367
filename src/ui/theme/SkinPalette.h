#pragma once

class QFont;

// The colours and font sizes of standard Qt widgets, from the theme class "QApplication". Its properties are
// named like the roles of a palette ("window", "base", "highlightedText"), with "-disable" for disabled
// widgets and
// "-inactive" for what lacks the focus.
namespace SkinPalette {

void applyToApplication();
// In the theme's sizes, so that standard widgets line up with the toolkit's own; both grow with the screen's
// DPI, and with the factor that the user has chosen. A font that they have chosen for everything replaces the
// given one.
void applyFont(const QFont& font, double scalingFactor);

} // namespace SkinPalette
