#pragma once

#include <functional>
#include <memory>

#include <QIcon>
#include <QObject>
#include <QStringList>

#include "platform/Export.h"
#include "ui/theme/INuvoSkin.h"
#include "ui/theme/NuvoSkinInfo.h"
#include "ui/theme/NuvrDiviveInfo.h"

class KFullPathIconMgr;

// The skin of a program. Finds a skin by name, reads its description, and loads the theme, resources, style
// and font that everything is drawn with. KDrawHelper uses the first skin that is constructed. Owned by the
// host. KSkin derives from it.
class CORVANE_EXPORT NuvoSkin : public QObject, public INuvoSkin
{
    Q_OBJECT

public:
    explicit NuvoSkin(QObject* parent = nullptr);
    ~NuvoSkin() override;

    // Shows the skin. Returns false if it can't be shown, or if it is already shown and `force` isn't set. If
    // the skin isn't found, the first call shows the default base skin. The first call emits no signals.
    bool switchSkin(const QString& skinName, bool force) override;
    IKThememLoader* getTheme() const override;
    IKResourceLoader* getResourceLoader() const override;
    KFullPathIconMgr* getFullPathIconMgr() const;

public: // Icons in the colours of an area or group. Only KSkin supports them.
    virtual QIcon generatedThemeIcon(const QObject* object, const QIcon& icon);
    virtual QIcon bindIconStyleColor(const QIcon& icon, const QString& colorName);
    virtual QString findObjectIconThemeName(const QObject* object);
    virtual QString findNonAreaIconThemeName(const QString& name);
    virtual void regIconThemeArea(const QObject* object, const QString& name, bool flag);
    virtual void regNonAreaIconTheme(const QStringList& names, const QString& name, bool flag);
    virtual void regCleanSurfaceArea(const QObject* object, const QString& name);
    virtual bool checkOnCleanSurfaceArea(const QObject* object) const;

    virtual void autoSaveSkinPath(const QString& skinName, const QString& skinPath);
    virtual NuvoSkinInfo tryFindSkinImpl(const QString& skinName);
    virtual bool tryFindPluginSkin(const QString& skinName, NuvoSkinInfo& info);
    virtual void buildRccResource(const NuvoSkinInfo& info);
    virtual QStringList getIconCachePaths(const NuvoSkinInfo& info);
    virtual QStringList getThemeSearchPaths(const NuvoSkinInfo& info);
    virtual void requestHdpiResInfo(const QString& skinName, QString& resPath, QString& rccFile) const;
    virtual bool isPngPriority(const QString& skinName) const;
    virtual void setupThemeXml(const NuvoSkinInfo& info);
    virtual QString getSkinPath(const QString& skinName);
    virtual void onAfterChangeSkin(const QString& oldSkinName, const QString& newSkinName);
    virtual bool isSkinAccess(const QString& skinName);
    virtual bool tryFindHistroySkin(const QString& skinName, NuvoSkinInfo& info);

    void setupXml();
    void resetXml(bool clearHooksAndSubThemes);
    void clearMainResourceDataAndCache();

public: // The user's own theme values
    void saveUserCfg(const QString& path);
    void restoreUserCfg(const QString& path);
    void removeUserCfg(const QString& path);

    NuvoSkinInfo getSkinInfo() const;
    const NuvoSkinInfo& defaultBaseSkinInfo() const;
    void setDefaultBaseSkinInfo(const NuvoSkinInfo& info);
    bool isDefaultBaseSkin(const NuvoSkinInfo& info) const;
    void setOldVersionSkinInfo(const NuvoSkinInfo& info);
    const NuvrDiviveInfo& diviveInfo() const;
    void setDiviveInfo(const NuvrDiviveInfo& info);

    void addSearchPath(const QString& folder);
    void removeSearchPath(const QString& folder);

    // Returns the skin with the given name. If there is none, returns the default base skin, whose name
    // differs.
    NuvoSkinInfo tryFindSkin(const QString& skinName);
    bool tryBuildSkin(const QString& skinName, const QString& folder, NuvoSkinInfo& info) const;
    // Returns the folder of a skin that isn't installed, which is among the downloaded skins. If checkExists
    // is set and the folder doesn't exist, returns the folder of the plug-in that provides the skin, or an
    // empty string if there is none.
    static QString getSkinPathInPlugins(const QString& skinName, bool checkExists, bool skipIniCheck);
    // Returns the folder of the plug-in that provides the skin. If the list of plug-ins isn't available yet,
    // returns an empty string. The skin is then shown when the list arrives.
    QString getSkinPathPluginsEx(const QString& skinName);

    void setSkinChangeSlot(const std::function<void()>& slot);
    void setStorePaletteName(bool store);
    bool needStorePaletteName() const;
    bool getLastSkinSwitchResult() const;
    void resetLastSkinSwitchResult();

    // Returns the font that skins are based on.
    static QFont getDefaultFont();
    double fontScalingFactor() const;
    // Sets the size of text, where 1 is the skin's own size and corvane::desktopTextScale() the desktop's.
    // Call Scaling::setUIFontScaleFactor() with the same factor before, so that buttons and rows grow with
    // the text.
    void setFontScalingFactor(const double& factor);

    // Applies the application style that a skin names. Returns false if the skin can't be shown with it.
    using StyleSwitch = bool (*)(const QString& styleName);
    // Called by the module that creates the styles.
    static void setStyleSwitch(StyleSwitch switchStyle);

    // Returns whether the product uses the first version of the skin centre.
    static bool isSkinCenterV1();

    static void writeLog(const QString& message, bool warning = false, const QString& tag = QString());

Q_SIGNALS:
    // Emitted by the event loop after inner_skinChanged().
    void skinChanged();
    void inner_skinChanged();
    void fontScalingFactorChanged();

protected:
    // Called before icons are searched in the skin's resource packs, which have replaced those of the last
    // skin. All other packs have been unregistered.
    virtual void updatePackages(const QString& oldSkinName, const NuvoSkinInfo& skin);
    bool genColorXmlPath(const QString& folder, bool mac, NuvoSkinInfo& info) const;
    void fillSkinInfoFromSkinIni(NuvoSkinInfo& info) const;
    // Sets the application's font again, and makes the toolkit's widgets update theirs. Call when the user's
    // font has changed.
    void updateFont();
    static QString paletteFilePath(const QString& folder, const QString& component);
    // Searches the folders of addSearchPath().
    bool tryFindInstalledSkin(const QString& skinName, NuvoSkinInfo& info) const;

private Q_SLOTS:
    void onOnlineSkinUpdated();
    void onPluginMgrLoaded();
    void onPluginLoaded();

private:
    static QString findPluginSkinPath(const QString& skinName, bool skipIniCheck);
    bool hasMoved(const NuvoSkinInfo& info) const;
    bool canSwitchTo(const NuvoSkinInfo& found, const QString& skinName) const;
    void replacePacks(const NuvoSkinInfo& info);
    void setUpIcons(const NuvoSkinInfo& info);
    void applyFont(const QString& skinName);
    QVector<NuvoSkinInfo> baseSkins(const NuvoSkinInfo& info);
    bool usePreparedTheme(const QVector<NuvoSkinInfo>& bases, const NuvoSkinInfo& info);
    void registerPaletteOverrides(const NuvoSkinInfo& info);

    class Private;
    const std::unique_ptr<Private> d;
};
