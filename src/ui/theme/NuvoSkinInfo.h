#pragma once

#include <QString>

// The description of a skin, from its folder and skin.ini. A string is empty if the value isn't set.
struct NuvoSkinInfo
{
    QString name;
    QString path;
    QString colorXml; // the theme file, "<path>/<application>.kuip"
    QString style;    // the application style's name in KStyleFactory
    // The description of the user interface. A program can only switch between skins with the same one.
    QString xmlFile;
    QString rccFile;
    QString rccSharedFile;
    QString hdpiResPath;
    QString hdpiRccFile;
    // A number as a string. If it is above 0, the colours in the skin's "palette.kuip" replace those of its
    // base skins, also in the classes that refer to them. Colours that are missing there stay those of the
    // base skin, so a different accent, for example, needs all of its shades.
    QString paletteOverride;
    // The skin that this one extends. Its classes don't use the colours in colorXml, see paletteOverride.
    QString baseSkin;
    // The component whose palette file is replaced. The host sets this value in its default base skin.
    QString componentName;
    QString secondColorXml;
};
