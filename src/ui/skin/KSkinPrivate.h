#pragma once

#include "ui/skin/KSkin.h"

#include <QMap>
#include <QPair>
#include <QPointer>

class KSkinGlobalSupports;
class KSkinPluginResouce;

struct KSkin::Private
{
    // Returns the colours of the class that holds them; what the user has set for the class itself hides
    // those.
    static QHash<QString, QColor> iconColors(KSkin& skin, const QString& essenceName,
                                             const QString& themeName);

    // Children of the skin manager.
    KSkinUIControlMgr* uiControls = nullptr;
    KSkinDownloadMgr* downloads = nullptr;
    KSkinPluginResouce* pluginResources = nullptr;
    QMap<QString, SubPackageInfo> subPackages;
    QString userId;
    QString defaultSkinName;
    // By user and host. What a host asked for once isn't looked up again until another process switches.
    QHash<QPair<QString, QString>, QString> lastSkins;
    bool isLastSkinFromReg = false;
    bool isInGlobalEvent = false;
    bool isDevelopmentMode = false;
    QPointer<KSkinGlobalSupports> globalSupports;

    // Off until the skin manager is started.
    bool canRecolorIcons = false;
    QHash<const QObject*, ThemeInfo> iconThemeAreas;
    QHash<QString, ThemeInfo> nonAreaIconThemes;
    QHash<const QObject*, QString> cleanSurfaceAreas;
    // What was found for objects that have asked already, for ordinary and for official icons.
    QHash<const QObject*, QString> objectThemes;
    QHash<const QObject*, QString> officialObjectThemes;

    struct Clone
    {
        QIcon source;
        QString themeName;
    };
    // Recoloured icons by theme class and source, and where each came from by its own cache key.
    QHash<QPair<QString, qint64>, QIcon> recoloredIcons;
    QHash<qint64, Clone> clones;
};
