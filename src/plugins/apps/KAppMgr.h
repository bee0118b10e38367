#pragma once

#include "plugins/apps/IKAppMgr.h"
#include "plugins/apps/IKAppNotify.h"

struct KAppMgrPrivate;

// The interface to the app centre: the catalogue of apps, their entries, icons and runners, and the apps
// themselves. An add-on, which is loaded after the program has started, implements the catalogue. Until then,
// and if there is no such add-on, all functions return empty results. The application object owns the only
// instance. GUI thread only.
class CORVANE_EXPORT KAppMgr : public QObject, public AppMgr::IKAppNotifyDispatcher
{
    Q_OBJECT

public:
    // Returns the only instance, or null if there is no application object or it is being destroyed.
    static KAppMgr* getInstance();

    ~KAppMgr() override;

    // Loads the add-on immediately if it isn't loaded yet.
    void init();
    bool isInited() const;
    // Returns whether the catalogue is available. loadFinished() is emitted when it becomes available.
    bool isLoaded() const;
    // Returns true while the lists of plug-ins or the catalogue are incomplete, so that getApp() may not find
    // every app yet. In this case, calls `function` when they are complete, unless `context` has been
    // deleted.
    bool waitForApps(QObject* context, const std::function<void()>& function);

    // Registers the add-on's object, which must be an AppMgr::IKAppMgr. Only the add-on calls this function.
    void registerAppMgrImpl(QObject* implementation);
    void unRegisterAppMgrImpl();

    void registerAppNofityFilter(AppMgr::IKAppNotifyFilter* filter) override;
    void unRegisterAppNofityFilter(AppMgr::IKAppNotifyFilter* filter) override;
    void fireAppNotify(AppMgr::KAppNotify* notification) override;

    KAppObj* getApp(const QString& appId);
    KAppRunner* getAppRunner();
    // Returns the way to start an app's action from the given place, or null if there is none.
    std::shared_ptr<KAppScheme> getAppScheme(const QString& appId, AppMgr::AppSceneType scene,
                                             const QString& action);
    std::shared_ptr<KAppScheme> getAppScheme(const QString& appId, qint64 schemeId);
    // Returns the groups of entries for a place in the user interface, keyed by ID.
    AppMgr::EntryGroups getEntryGroupList(const QString& scene);
    AppMgr::EntryGroups getSubEntryGroupList(const QString& scene);
    // Returns the changes to a program's own groups of commands, keyed by ID.
    AppMgr::DeltaGroups getDeltaGroupList(const QString& scene);
    QStringList getTopicIdList(const QString& scene);
    AppMgr::CenterEntries getAppEntryListByTopicId(const QString& topicId);
    AppMgr::CenterEntries getAppEntryListByScene(const QString& scene);
    std::shared_ptr<KAppCenterEntry> getAppEntry(const QString& appId, const QString& entryId) const;
    std::shared_ptr<KAppCenterEntry> getAppEntry(const QString& appId) const;
    QVariant getTopicValue(const QString& topicId, AppMgr::TopicInfoKeyType key) const;
    QList<KAppObj*> getAppListByScene(const QString& scene);
    // Returns the IDs of the categories in the order in which they are shown.
    QStringList getCategoryOrderList() const;
    // Returns the names of the categories, keyed by ID.
    QMap<QString, QString> getCategoryDescMap() const;
    QStringList getSceneEntryList() const;
    // Returns the entries of the navigation in the order in which they are shown.
    QStringList getNavOrderList() const;
    // Returns the IDs of the topics on a page.
    QStringList getPageTopicList(const QString& page) const;
    QStringList getAppListByTopicId(const QString& topicId) const;
    QVariant getTopicInfoValue(const QString& topicId, AppMgr::TopicInfoKeyType key) const;
    // Returns the IDs of the recommended apps.
    QStringList getGuessYouLikeList() const;
    QByteArray getComponentInfo() const;
    // Starts to search for apps and returns the search's ID. appSearchFinished() is emitted with the result.
    QString appSearch(const QString& text, const QString& category, AppMgr::AppSceneType scene);
    // Updates the recommended apps and returns the task's ID. updateAppConfigFinished() is emitted with the
    // result.
    QString updateRecommandApps(const QString& scene, const QString& page, const QString& source,
                                const QByteArray& data, int count);
    // Updates data of the catalogue and returns the task's ID. updateAppConfigFinished() is emitted with the
    // result.
    QString updateAppConfig(AppMgr::TaskType type, const QVariant& parameter);
    QIcon getIcon(const QString& iconName, bool isOnline) const;
    void addIconUrl(const QString& iconName, const QStringList& urls) const;
    void addIconUrl(const QString& iconName, const QString& url) const;
    // Returns a copy of an icon in the colours that the skin has under colorName.
    QIcon bindIconColor(const QIcon& icon, const QString& colorName);
    void setupIconLoader();
    AppMgr::IKAppCallChainMgr* getAppCallChainMgr();
    QSet<QString> getAppIds();
    QByteArray getRecommandAppsInfo();
    AppMgr::IKAppCallChain* getAppCallChain(KAppObj* app);
    QStringList getIconLocalPath(const QString& iconName) const;
    QString getIconLocalSaveDir() const;

public Q_SLOTS:
    void term();
    void onThreadTiming();

Q_SIGNALS:
    void initFinished();
    void loadFinished();
    void appListChanged();
    void appSearchFinished(const QString& searchId, const QVariantMap& result);
    void loadIconFinished(const QString& iconName);
    void updateAppConfigFinished(const QString& taskId, const AppMgr::TaskType type, const QByteArray& data);
    void notifyAppDataUpdate();

private:
    explicit KAppMgr(QObject* parent);
    void load();

    const std::unique_ptr<KAppMgrPrivate> d;
};
