#pragma once

#include "ui/theme/NuvoSkin.h"

#include <QMap>

class KFontLoader;
class KFullPathIconMgr;
class KIconSearchPathParser;
class KResourceLoader;
class KThemeLoader;

// Shared by the sources of NuvoSkin only. The loaders are children of the skin.
class NuvoSkin::Private
{
public:
    KIconSearchPathParser* iconPathParser = nullptr;
    KFontLoader* fontLoader = nullptr;
    KResourceLoader* resourceLoader = nullptr;
    KThemeLoader* themeLoader = nullptr;
    KFullPathIconMgr* fullPathIcons = nullptr;

    void setUpIcons(bool pngPriority) const;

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
    // The skin that is being switched to, and the one that waits for its plug-in.
    QString requestedSkin;
    QString pendingPluginSkin;
    double fontScalingFactor = 0;
};
