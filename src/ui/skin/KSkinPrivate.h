#pragma once

#include "ui/skin/KSkin.h"

#include <QMap>
#include <QPair>
#include <QPointer>

class KSkinGlobalSupports;
class KSkinPluginResouce;

struct KSkin::Private
{
    // Returns the icon colours of the theme class essenceName. Colours that the user has set for themeName
    // precede them.
    static QHash<QString, QColor> iconColors(KSkin& skin, const QString& essenceName,
                                             const QString& themeName);

    KSkinUIControlMgr* uiControls = nullptr; // a child of the skin manager
    KSkinDownloadMgr* downloads = nullptr;
    KSkinPluginResouce* pluginResources = nullptr;
    QMap<QString, SubPackageInfo> subPackages;
    QString userId;
    QString defaultSkinName;
    // The skins that were chosen last, keyed by user and application family. Cleared when another program
    // changes the skin.
    QHash<QPair<QString, QString>, QString> lastSkins;
    bool isLastSkinFromReg = false;
    bool isInGlobalEvent = false;
    bool isDevelopmentMode = false;
    QPointer<KSkinGlobalSupports> globalSupports;

    // The value of an object. It is no longer valid if `object` is null, because then another object can have
    // the address.
    template<typename Value>
    struct Entry
    {
        QPointer<const QObject> object;
        Value value;
    };
    template<typename Value>
    using ObjectHash = QHash<const QObject*, Entry<Value>>;

    bool canRecolorIcons = false; // false until setupXml() is called
    ObjectHash<ThemeInfo> iconThemeAreas;
    QHash<QString, ThemeInfo> nonAreaIconThemes;
    ObjectHash<QString> cleanSurfaceAreas;
    // Theme classes that were found for objects' ordinary icons.
    ObjectHash<QString> objectThemes;
    // Theme classes that were found for objects' official icons.
    ObjectHash<QString> officialObjectThemes;

    struct Clone
    {
        QIcon source;
        QString themeName;
    };
    // Recoloured icons, keyed by theme class and the source's cache key.
    QHash<QPair<QString, qint64>, QIcon> recoloredIcons;
    // The sources of recoloured icons, keyed by the copy's cache key.
    QHash<qint64, Clone> clones;
};
