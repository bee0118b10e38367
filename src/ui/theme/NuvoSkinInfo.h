#pragma once

#include <QString>

// What a skin's folder and its skin.ini say about it. An empty string means that a value isn't set.
struct NuvoSkinInfo
{
    QString name;
    QString path;
    // The theme file of the application: "<path>/<application>.kuip".
    QString colorXml;
    // The application style, by its name in KStyleFactory.
    QString style;
    // The description of the user interface. Skins that are switched in one process agree on it.
    QString xmlFile;
    QString rccFile;
    QString rccSharedFile;
    QString hdpiResPath;
    QString hdpiRccFile;
    // A number above 0 lets the skin's palette files replace those of its base skins.
    QString paletteOverride;
    QString baseSkin;
    // The component whose palette file is replaced; the host sets it on its default base skin.
    QString componentName;
    QString secondColorXml;
};
