#pragma once

#include "ui/icons/IKSkinIconColorGetter.h"
#include "ui/theme/NuvoSkin.h"

#include <QHash>

class KSkinUIControlMgr;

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

    explicit KSkin(QObject* parent = nullptr);
    ~KSkin() override;

    KSkinUIControlMgr* getUIControlMgr() const;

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

    // Until the user picks a skin, every start shows the default one.
    bool autoSwitchSkin() const;
    void disableAutoSwitchSkin() const;
    bool isDevelopmentMode() const;

    QString customThemesRootPath() const;
    QString customThemesPath() const;
    QString customThemesDivivePath() const;
    QString buildInThemesDivivePath() const;
    QString getSkinConfigPath() const;

    // The user's own changes to the default skin.
    void saveUserCfg();
    void restoreUserCfg();
    void removeUserCfg();
    using NuvoSkin::removeUserCfg;
    using NuvoSkin::restoreUserCfg;
    using NuvoSkin::saveUserCfg;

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

protected:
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
    void setSkinValue(const QString& key, const QString& skinName, const QString& userId) const;
    QString retrieveLastSkinNameFromReg(const QString& key);
    QString userCfgPath() const;
    QString iconThemeOf(const QObject* object, bool official);
    QIcon recoloredIcon(const QIcon& icon, const QString& themeName);

    struct Private;
    const std::unique_ptr<Private> d;
};
