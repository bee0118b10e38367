#pragma once

class QFont;

// The colours and font sizes of standard Qt widgets, from the theme class "QApplication". Its properties are
// named like the roles of a palette ("window", "base", "highlightedText"), with "-disable" for disabled
// widgets and
// "-inactive" for what lacks the focus.
namespace SkinPalette {

void applyToApplication();
// In the theme's size, or larger where the person has chosen a larger font for the desktop.
void applyFont(const QFont& font);

} // namespace SkinPalette
