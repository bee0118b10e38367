#pragma once

#include "ui/icons/IKSkinIconColorGetter.h"
#include "ui/theme/NuvoSkin.h"

#include <QHash>
#include <QSharedPointer>

class KSkinDownloadMgr;
class KSkinUIControlMgr;
class KSubThemeLoader;
struct KCompendSkinInfo;

// The skin manager of a process: remembers the skin of each user, follows the switches that the user's other
// programs make, and draws icons in the colours of the skin. The host creates it below the application
// object, after the morph manager and before any widget, describes the suite and the default skin to it, and
// starts it with setupXml. For the GUI thread.
class CORVANE_EXPORT KSkin : public NuvoSkin, public IKSkinIconColorGetter
{
    Q_OBJECT

public:
    // The theme class that icons of an area are drawn with.
    struct ThemeInfo
    {
        QString themeName;
        // The class that really holds its colours in the current skin.
        QString essenceName;
        bool isOfficial = false;
    };
    // A package that a component has added.
    struct SubPackageInfo
    {
        QString themePath;
        QString resourcePath;  // empty when the theme names none
        QStringList resources; // the packs that are registered for the current skin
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

    // Shows the skin that the user chose last, or the default one.
    virtual void setupXml(const QString& xmlFileName);
    virtual void resetXml(bool clearHooksAndSubThemes);
    // Replaces a stored name that isn't to be shown.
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

    // The skin that a user chose last in the programs of a host; empty when there is none that can be shown.
    QString getLastUsingSkin(const QString& userId, const QString& host);
    virtual void setUserUsingSkin(const QString& userId, const QString& skinName, const QString& host) const;
    void setUserUsingSkin(const QString& userId, const QString& skinName, const QStringList& hosts) const;
    bool isLastSkinNameFromReg() const;
    bool isAvailableSkinName(const QString& skinName) const;
    bool isDeprecatedSkinName(const QString& skinName) const;
    static bool isPromotionalSkinName(const QString& skinName);
    bool isForcedUsingDefaultSkin() const;

    // The skins that a user has chosen lately in the programs of a host, the last one first. Clearing leaves
    // the one in use. What falls out leaves the list of downloaded skins too.
    void addSkinHistory(const QString& userId, const QString& host, const QString& skinName);
    void addCurrentUserSkinHistory(const QString& skinName);
    QStringList getSkinHistory(const QString& userId, const QString& host) const;
    QStringList getCurrentUserSkinHistory() const;
    void removeSkinHistory(const QString& userId, const QString& host, const QString& skinName);
    void removeCurrentUserSkinHistory(const QString& skinName);
    void clearSkinHistory(const QString& userId, const QString& host);
    void clearCurrentUserSkinHistory();
    // Enters a skin into the list of downloaded ones.
    void writePluginSkinInfoData(KCompendSkinInfo* info);

    // Until the user picks a skin, every start shows the default one.
    bool autoSwitchSkin() const;
    void disableAutoSwitchSkin() const;
    bool isDevelopmentMode() const;

    QString customThemesRootPath() const;
    QString customThemesPath() const;
    QString customThemesDivivePath() const;
    QString buildInThemesDivivePath() const;
    QString getSkinConfigPath() const;

    // The user's own changes to the default skin. Saved only while that one is shown.
    void saveUserCfg();
    void restoreUserCfg();
    void removeUserCfg();
    using NuvoSkin::removeUserCfg;
    using NuvoSkin::restoreUserCfg;
    using NuvoSkin::saveUserCfg;

    // Changes a value of a theme class for the user: type is "color", "gradient", "image", "hint", "font" or
    // "icon_color". Without values, the skin's own applies again. To show the change in all windows, call
    // switchSkin() with force afterwards. To keep it for the next start, call saveUserCfg() with a file, and
    // restoreUserCfg() with that file in an override of setupThemeXml(). Set a larger font also with
    // Scaling::setUIFontScaleFactor(), so that buttons and rows grow.
    //   font: family, point size, bold, italic, factor for all fonts; any number of them
    //   gradient: "linearGradient", two points in the item from 0 to 1, then positions with their colours
    //   icon_color: base colour, theme colour; the property means nothing
    void setThemeData(const QString& type, const QString& themeClass, const QString& property,
                      const QStringList& values);

    // Components that bring a theme of their own, "<name>.kuip" in the folder, with resources and icons for
    // each skin. A package of the same name is replaced. The icon root is the place in the settings where the
    // versions of flushed icons stand.
    bool addSubPackage(const QString& packageName, const QString& dirPath, const QString& iconRoot);
    bool removeSubPackage(const QString& packageName);
    bool hasSubPackage(const QString& packageName) const;
    // A single resource pack beside those of the skin.
    void addPluginResource(const QString& resourceName, const QString& folder);
    void removePluginResource(const QString& resourceName, const QString& folder);

    // Whether this process tells the user's other programs of its switches and follows theirs.
    void addGlobalSkinChangeSupport();
    void removeGlobalSkinChangeSupport();

    // Icons shown by an object are drawn in the colours of the area that it lies in. An official area has
    // official icons of its own beside the ordinary ones.
    void regIconThemeArea(const QObject* area, const QString& themeName, bool official) override;
    QString findObjectIconThemeName(const QObject* object) override;
    ThemeInfo findObjectIconThemeInfo(const QObject* object) const;
    void regNonAreaIconTheme(const QStringList& iconNames, const QString& themeName, bool official) override;
    QString findNonAreaIconThemeName(const QString& iconName) override;
    QIcon generatedThemeIcon(const QObject* object, const QIcon& icon) override;
    QIcon bindIconColor(const QObject* object, const QIcon& icon, bool official);
    QIcon bindIconStyleColor(const QIcon& icon, const QString& themeName) override;
    // Adds the colours that the theme class gives icons.
    void getIconSkinColor(const QString& themeName, QHash<QString, QColor>& colors);
    void getZQIconSkinColor(const QString& themeName, QHash<QString, QColor>& colors);
    static const QStringList& getBaseStylePropList();

    void getIconSkinColor(const QIcon& icon, QHash<QString, QColor>& colors, QString& themeName) override;
    qint64 getIconOriginalCacheKey(const QIcon& icon) override;

    // Widgets in a clean surface area are drawn with the clean variants of their theme.
    void regCleanSurfaceArea(const QObject* area, const QString& name) override;
    void removeCleanSurfaceArea(const QObject* area);
    QString findCleanSurfaceAreaName(const QObject* object) const;
    bool checkOnCleanSurfaceArea(const QObject* object) const override;

    void autoSaveSkinPath(const QString& skinName, const QString& skinPath) override;
    // Whether the skin is listed.
    bool isSkinAccess(const QString& skinName) override;
    bool tryFindPluginSkin(const QString& skinName, NuvoSkinInfo& info) override;
    void setupThemeXml(const NuvoSkinInfo& info) override;
    void onAfterChangeSkin(const QString& lastSkinName, const QString& skinName) override;

public Q_SLOTS:
    // The icon in the colours of a theme class, as PNG.
    QByteArray loadSkinIconByteData(const QString& iconName, const QString& themeName, int width, int height);

Q_SIGNALS:
    // The user has changed values of a theme class; the type says what kind of values.
    void userThemeDataChanged(const QString& type, const QString& themeClass, const QString& property,
                              const QStringList& values);
    // While controls are counted: a part of the user interface was found.
    void uiStatisticsSurfaceDetected(const QWidget* surface, const QString& service);

protected:
    bool loadSubThemeResourceConfig(const QString& packageName, const QString& themePath);
    bool loadIconFlushConfig(const QString& configPath, const QString& iconRoot);
    virtual bool isUseSkinCache() const;
    virtual void onAfterSwitchUserId(const QString& userId);
    virtual bool forcedUsingDefaultSkin() const;
    // Null for an icon that isn't known by its path.
    QIcon tryBindFullPathIconColor(const QIcon& icon, const QString& themeName);
    QString refEssenceThemeName(const QString& themeName) const;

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
    bool addSubThemeResources(SubPackageInfo& package, const QString& skinName);
    void addSubThemeResource(SubPackageInfo& package, const QString& pack);
    void addSubThemeBaseResources(SubPackageInfo& package, const QString& skinName);
    void removeSubThemeResources(SubPackageInfo& package);
    void updateSubPackages(const QString& lastSkinName, const QString& skinName);

    struct Private;
    const std::unique_ptr<Private> d;
};
