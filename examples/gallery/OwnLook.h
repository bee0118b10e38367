#pragma once

#include <QString>

class KSkin;

// What the user has changed in the skins: colours for each skin, text for all of them. Both are kept for the
// next start.
namespace ownlook {

// To be called while a skin is read: before its theme, so that colours made of others follow, and after it.
void restoreColors(KSkin& skin, const QString& skinName);
void restoreText(KSkin& skin);

// Keeps the colours as they are now, and shows everything in them.
void saveColors(KSkin& skin);

// The accent with all its shades, in another hue; -1 is the skin's own.
void setAccentHue(KSkin& skin, int hue);
int accentHue(const KSkin& skin);

struct Text
{
    QString family;   // the skin's own when empty
    double scale = 1; // of the desktop's size
};
void setText(KSkin& skin, const Text& text);
Text text();

} // namespace ownlook
