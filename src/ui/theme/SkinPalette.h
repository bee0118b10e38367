#pragma once

// The colours of standard Qt widgets, from the theme class "QApplication". Its properties are named like the
// roles of a palette ("window", "base", "highlightedText"), with "-disable" for disabled widgets.
namespace SkinPalette {

void applyToApplication();

} // namespace SkinPalette
