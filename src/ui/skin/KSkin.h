#pragma once

#include "ui/icons/IKSkinIconColorGetter.h"
#include "ui/theme/NuvoSkin.h"

#include <QHash>
#include <QSharedPointer>

class KSkinDownloadMgr;
class KSkinUIControlMgr;
class KSubThemeLoader;
struct KCompendSkinInfo;

// The skin manager of a program. Stores the skin of each user, follows changes in the user's other programs,
// and draws icons in the skin's colours. Programs usually create it with corvane::startSkin(). Otherwise,
// create it as a child of the application object, after the morph manager and before any widget, set the
// suite's information and the default skin, and call setupXml(). GUI thread only.
class CORVANE_EXPORT KSkin : public NuvoSkin, public IKSkinIconColorGetter
{
    Q_OBJECT

public:
    // The theme class for the icons in an area of the user interface.
    struct ThemeInfo
    {
        QString themeName;
        // The class that defines the colours in the current skin.
        QString essenceName;
        bool isOfficial = false;
    };
    // A package that a component has added.
    struct SubPackageInfo
    {
        QString themePath;
        QString resourcePath;  // empty if the theme names none
        QStringList resources; // packs that are registered for the current skin
        QSharedPointer<KSubThemeLoader> theme;
    };

    explicit KSkin(QObject* parent = nullptr);
    ~KSkin() override;

    KSkinUIControlMgr* getUIControlMgr() const;
    KSkinDownloadMgr* getSkinDownloadMgr() const;

    static QString getDefaultLightSkinName();
    static QString getDefaultDarkSkinName();
    static QString getDefaultSkinCssFileName();
    static QString getDefaultSkinThemeModePrefix();

    // Shows the skin that the user chose last, or the default skin.
    virtual void setupXml(const QString& xmlFileName);
    virtual void resetXml(bool clearHooksAndSubThemes);
    // Replaces skinName if it is a stored name of a skin that can't be shown.
    virtual void adjustSkinName(const QString& xmlFileName, QString& skinName);
    void revertDefaultSkin();
    void resetMainResources();
    void resetDeviceDependentResources();

    // Shows the skin of another user.
    void switchUserId(const QString& userId);
    QString getUserId() const;
    QString userName() const;
    QString getUserFolderName(const QString& userId) const;
    virtual QString getLastSkinUsingUserId();
    virtual QString adjustedRestoreUserId(const QString& userId) const;

    // Returns the skin that a user chose last in the application family `host`, or an empty string if there
    // is none that can be shown.
    QString getLastUsingSkin(const QString& userId, const QString& host);
    virtual void setUserUsingSkin(const QString& userId, const QString& skinName, const QString& host) const;
    void setUserUsingSkin(const QString& userId, const QString& skinName, const QStringList& hosts) const;
    bool isLastSkinNameFromReg() const;
    bool isAvailableSkinName(const QString& skinName) const;
    bool isDeprecatedSkinName(const QString& skinName) const;
    static bool isPromotionalSkinName(const QString& skinName);
    bool isForcedUsingDefaultSkin() const;

    // Adds a skin to those that a user has chosen in the application family `host`. If there are too many,
    // removes the oldest, also from the list of downloaded skins.
    void addSkinHistory(const QString& userId, const QString& host, const QString& skinName);
    void addCurrentUserSkinHistory(const QString& skinName);
    // Returns the skins that a user has chosen, latest first.
    QStringList getSkinHistory(const QString& userId, const QString& host) const;
    QStringList getCurrentUserSkinHistory() const;
    void removeSkinHistory(const QString& userId, const QString& host, const QString& skinName);
    void removeCurrentUserSkinHistory(const QString& skinName);
    // Removes all skins from the user's history, except the current one.
    void clearSkinHistory(const QString& userId, const QString& host);
    void clearCurrentUserSkinHistory();
    // Adds a skin to the list of downloaded ones.
    void writePluginSkinInfoData(KCompendSkinInfo* info);

    // Returns whether the program starts with the default skin, because the user hasn't chosen one.
    bool autoSwitchSkin() const;
    void disableAutoSwitchSkin() const;
    bool isDevelopmentMode() const;

    QString customThemesRootPath() const;
    QString customThemesPath() const;
    QString customThemesDivivePath() const;
    QString buildInThemesDivivePath() const;
    QString getSkinConfigPath() const;

    // Saves the user's own changes to the default skin. Does nothing while another skin is shown.
    void saveUserCfg();
    void restoreUserCfg();
    void removeUserCfg();
    using NuvoSkin::removeUserCfg;
    using NuvoSkin::restoreUserCfg;
    using NuvoSkin::saveUserCfg;

    // Changes a value of a theme class for the user. `type` is "color", "gradient", "image", "hint", "font"
    // or "icon_color". If `values` is empty, the skin's own value applies again. Loading a skin removes all
    // changes. To keep a change and show it in all windows, call saveUserCfg() with a file, restoreUserCfg()
    // with that file in an override of setupThemeXml(), and then switchSkin() with force. Set a larger font
    // also with Scaling::setUIFontScaleFactor(), so that buttons and rows grow.
    //   font: family, point size, bold, italic, factor for all fonts, of which the last ones can be left out
    //   gradient: "linearGradient", two points in the item from 0 to 1, then positions with their colours
    //   icon_color: base colour, theme colour; `property` isn't used
    void setThemeData(const QString& type, const QString& themeClass, const QString& property,
                      const QStringList& values);

    // Adds a component's own theme, "<packageName>.kuip" in dirPath, with resources and icons for each skin.
    // Replaces a package of the same name. The versions of icons that have been reloaded are stored in the
    // settings at iconRoot.
    bool addSubPackage(const QString& packageName, const QString& dirPath, const QString& iconRoot);
    bool removeSubPackage(const QString& packageName);
    bool hasSubPackage(const QString& packageName) const;
    // Adds a resource pack to those of the skin.
    void addPluginResource(const QString& resourceName, const QString& folder);
    void removePluginResource(const QString& resourceName, const QString& folder);

    // Notifies the user's other programs when this one changes the skin, and follows their changes.
    void addGlobalSkinChangeSupport();
    void removeGlobalSkinChangeSupport();

    // Sets the theme class for the icons of all objects in an area. If `official` is set, bindIconColor() can
    // also use the class's "official" variant.
    void regIconThemeArea(const QObject* area, const QString& themeName, bool official) override;
    QString findObjectIconThemeName(const QObject* object) override;
    ThemeInfo findObjectIconThemeInfo(const QObject* object) const;
    void regNonAreaIconTheme(const QStringList& iconNames, const QString& themeName, bool official) override;
    QString findNonAreaIconThemeName(const QString& iconName) override;
    QIcon generatedThemeIcon(const QObject* object, const QIcon& icon) override;
    // Returns the icon in the colours of the area that `object` is in. If `official` is set, uses the
    // "official" variant of the area's theme class, if there is one.
    QIcon bindIconColor(const QObject* object, const QIcon& icon, bool official);
    QIcon bindIconStyleColor(const QIcon& icon, const QString& themeName) override;
    // Adds the icon colours of a theme class to `colors`.
    void getIconSkinColor(const QString& themeName, QHash<QString, QColor>& colors);
    void getZQIconSkinColor(const QString& themeName, QHash<QString, QColor>& colors);
    static const QStringList& getBaseStylePropList();

    void getIconSkinColor(const QIcon& icon, QHash<QString, QColor>& colors, QString& themeName) override;
    qint64 getIconOriginalCacheKey(const QIcon& icon) override;

    // Has widgets in an area drawn with the "-Clean" variants of their theme classes.
    void regCleanSurfaceArea(const QObject* area, const QString& name) override;
    void removeCleanSurfaceArea(const QObject* area);
    QString findCleanSurfaceAreaName(const QObject* object) const;
    bool checkOnCleanSurfaceArea(const QObject* object) const override;

    void autoSaveSkinPath(const QString& skinName, const QString& skinPath) override;
    // Returns whether the skin is in the list of skins that plug-ins provide.
    bool isSkinAccess(const QString& skinName) override;
    bool tryFindPluginSkin(const QString& skinName, NuvoSkinInfo& info) override;
    void setupThemeXml(const NuvoSkinInfo& info) override;
    void onAfterChangeSkin(const QString& lastSkinName, const QString& skinName) override;

public Q_SLOTS:
    // Returns the icon as PNG data in the colours of a theme class.
    QByteArray loadSkinIconByteData(const QString& iconName, const QString& themeName, int width, int height);

Q_SIGNALS:
    // Emitted after setThemeData() has changed values of a theme class.
    void userThemeDataChanged(const QString& type, const QString& themeClass, const QString& property,
                              const QStringList& values);
    // Emitted when a part of the user interface is found, if statistics are on.
    void uiStatisticsSurfaceDetected(const QWidget* surface, const QString& service);

protected:
    bool loadSubThemeResourceConfig(const QString& packageName, const QString& themePath);
    bool loadIconFlushConfig(const QString& configPath, const QString& iconRoot);
    virtual bool isUseSkinCache() const;
    virtual void onAfterSwitchUserId(const QString& userId);
    virtual bool forcedUsingDefaultSkin() const;
    // Returns the icon in the colours of a theme class, or a null icon if it wasn't created from a path.
    QIcon tryBindFullPathIconColor(const QIcon& icon, const QString& themeName);
    QString refEssenceThemeName(const QString& themeName) const;
    void updatePackages(const QString& oldSkinName, const NuvoSkinInfo& skin) override;

private Q_SLOTS:
    void onSkinGlobalEvent(int type, bool fromSelf);
    void onDelayedSkinChangeGlobalInform();
    void onIconThemeAreaDestory(QObject* area);
    void onCleanSurfaceAreaDestory(QObject* area);

private:
    void showSkinOf(const QString& userId);
    void informOthersLater(const QString& logLine);
    QString localCachedUserId(bool adjust) const;
    QVariant getSkinValue(const QString& key) const;
    void setSkinValue(const QString& key, const QVariant& value, const QString& userId) const;
    QString retrieveLastSkinNameFromReg(const QString& key);
    QString userCfgPath() const;
    QString iconThemeOf(const QObject* object, bool official);
    QIcon recoloredIcon(const QIcon& icon, const QString& themeName);
    void setUserThemeFont(const QString& themeClass, const QString& property, const QStringList& values);
    void setUserIconColors(const QString& themeClass, const QStringList& values);
    bool addSubThemeResources(SubPackageInfo& package, const NuvoSkinInfo& skin);
    void addSubThemeResource(SubPackageInfo& package, const QString& pack);
    void addSubThemeBaseResources(SubPackageInfo& package, const QString& skinName);
    void removeSubThemeResources(SubPackageInfo& package);

    struct Private;
    const std::unique_ptr<Private> d;
};
