#pragma once

#include <QString>

class KSkin;

// The user's changes to the skins, stored for the next start: colours for each skin, text for all of them.
namespace ownlook {

// Restores the colours. Call from setupThemeXml() before the theme is read, so that derived colours follow.
void restoreColors(KSkin& skin, const QString& skinName);
// Restores the font and the size of text. Call from setupThemeXml() after the theme was read.
void restoreText(KSkin& skin);

// Saves the current colours and shows all windows in them.
void saveColors(KSkin& skin);

// Changes the hue of the accent colour and its shades. `hue` is from 0 to 359, or -1 for the skin's own hue.
void setAccentHue(KSkin& skin, int hue);
// Returns the hue of the accent colour, or -1 if the user hasn't changed it.
int accentHue(const KSkin& skin);

struct Text
{
    QString family;   // empty for the skin's own font
    double scale = 1; // relative to the desktop's size of text
};
void setText(KSkin& skin, const Text& text);
Text text();

} // namespace ownlook
