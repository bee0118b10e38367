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

// The skin of a process: finds a skin by name, reads its description and turns it into the theme, the
// resources, the style and the font that everything is drawn with. The first one that is constructed is the
// one that KDrawHelper asks. The host owns it; the skin manager derives from it.
class CORVANE_EXPORT NuvoSkin : public QObject, public INuvoSkin
{
    Q_OBJECT

public:
    explicit NuvoSkin(QObject* parent = nullptr);
    ~NuvoSkin() override;

    // True when the process now shows the skin. The first switch of a process falls back to the default base
    // skin and notifies nobody.
    bool switchSkin(const QString& skinName, bool force) override;
    IKThememLoader* getTheme() const override;
    IKResourceLoader* getResourceLoader() const override;
    KFullPathIconMgr* getFullPathIconMgr() const;

    // Icons in the colours of an area or a group. The skin manager answers these; the plain skin has neither.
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

    // The user's own theme values, kept in a file.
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

    // The skin of that name, or the default base skin: callers compare the name.
    NuvoSkinInfo tryFindSkin(const QString& skinName);
    bool tryBuildSkin(const QString& skinName, const QString& folder, NuvoSkinInfo& info) const;
    // The folder of a skin that isn't installed: among the downloaded ones, whether it is there or not, else
    // that of the plug-in which brings it. Empty when there is neither.
    static QString getSkinPathInPlugins(const QString& skinName, bool checkExists, bool skipIniCheck);
    // Only the plug-in's. While plug-ins aren't known yet, the skin that is being switched to is shown later.
    QString getSkinPathPluginsEx(const QString& skinName);

    void setSkinChangeSlot(const std::function<void()>& slot);
    void setStorePaletteName(bool store);
    bool needStorePaletteName() const;
    bool getLastSkinSwitchResult() const;
    void resetLastSkinSwitchResult();

    // The font that a skin's own is built on.
    static QFont getDefaultFont();
    double fontScalingFactor() const;
    void setFontScalingFactor(const double& factor);

    // Puts the application style that a skin names into effect; false when the skin can't be shown with it.
    // Who makes the styles registers it.
    using StyleSwitch = bool (*)(const QString& styleName);
    static void setStyleSwitch(StyleSwitch switchStyle);

    // True when the product takes its skins from the first version of the skin centre.
    static bool isSkinCenterV1();

    static void writeLog(const QString& message, bool warning = false, const QString& tag = QString());

Q_SIGNALS:
    // Follows inner_skinChanged on the next pass of the event loop.
    void skinChanged();
    void inner_skinChanged();
    void fontScalingFactorChanged();

protected:
    bool genColorXmlPath(const QString& folder, bool mac, NuvoSkinInfo& info) const;
    void fillSkinInfoFromSkinIni(NuvoSkinInfo& info) const;
    static QString paletteFilePath(const QString& folder, const QString& component);
    // Looks into the folders that addSearchPath has named.
    bool tryFindInstalledSkin(const QString& skinName, NuvoSkinInfo& info) const;

private Q_SLOTS:
    void onOnlineSkinUpdated();
    void onPluginMgrLoaded();
    void onPluginLoaded();

private:
    static QString findPluginSkinPath(const QString& skinName, bool skipIniCheck);
    bool hasMoved(const NuvoSkinInfo& info) const;
    bool canSwitchTo(const NuvoSkinInfo& found, const QString& skinName) const;
    void setUpResources(const NuvoSkinInfo& info);
    void applyFont(const QString& skinName);
    QVector<NuvoSkinInfo> baseSkins(const NuvoSkinInfo& info);
    void registerPaletteOverrides(const NuvoSkinInfo& info);

    class Private;
    const std::unique_ptr<Private> d;
};
