#pragma once

#include "ui/theme/NuvoSkin.h"

#include <QMap>

class KFontLoader;
class KFullPathIconMgr;
class KIconSearchPathParser;
class KResourceLoader;
class KThemeLoader;

// The data that the source files of NuvoSkin share. The loaders are children of the skin.
class NuvoSkin::Private
{
public:
    KIconSearchPathParser* iconPathParser = nullptr;
    KFontLoader* fontLoader = nullptr;
    KResourceLoader* resourceLoader = nullptr;
    KThemeLoader* themeLoader = nullptr;
    KFullPathIconMgr* fullPathIcons = nullptr;

    std::function<void()> skinChangeSlot;
    bool storePaletteName = false;
    bool lastSwitchResult = false;
    bool hasSwitched = false;
    NuvrDiviveInfo diviveInfo;
    QStringList searchPaths;
    NuvoSkinInfo skinInfo;
    NuvoSkinInfo defaultBaseSkin;
    NuvoSkinInfo oldVersionSkin;
    QMap<QString, NuvoSkinInfo> foundSkins;
    QString requestedSkin;     // the skin that is being switched to
    QString pendingPluginSkin; // the skin whose plug-in is awaited
    double fontScalingFactor = 0;
};
