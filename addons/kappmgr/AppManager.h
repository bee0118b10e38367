/*
 * Implements AppMgr::IKAppMgr by joining a Catalogue, the data about apps parsed from JSON, with
 * App objects and an AppRunner that starts apps. The catalogue is plain data and can be replaced
 * whole, while the App objects live in a map of their own, so they don't depend on any one
 * catalogue. Until a catalogue has been read, the empty one answers queries with empty lists and
 * objects. Nothing here locks this state, so it must stay on one thread.
 */
#pragma once

#include "AppRunner.h"
#include "Catalogue.h"

#include "net/KeptDocument.h"

#include <QMap>

class App;

// Manages the catalogue of apps. It is downloaded from the server that the product file defines in
// [Value/AppCentre] Url. GUI thread only.
class AppManager : public AppMgr::IKAppMgr
{
    Q_OBJECT

public:
    AppManager();
    ~AppManager() override;

    void init() override;
    bool isInited() override;
    bool isLoaded() override;
    void term() override;
    KAppObj* getApp(const QString& appId) override;
    KAppRunner* getAppRunner() override;
    // Catalogue::scheme() finds a scheme by the app and its action or ID. It has no parameter for
    // the scene.
    std::shared_ptr<KAppScheme> getAppScheme(const QString& appId, AppMgr::AppSceneType scene,
                                             const QString& action) override;
    std::shared_ptr<KAppScheme> getAppScheme(const QString& appId, qint64 schemeId) override;
    AppMgr::EntryGroups getEntryGroupList(const QString& scene) override;
    AppMgr::EntryGroups getSubEntryGroupList(const QString& scene) override;
    AppMgr::DeltaGroups getDeltaGroupList(const QString& scene) override;
    QStringList getTopicIdList(const QString& scene) override;
    AppMgr::CenterEntries getAppEntryListByTopicId(const QString& topicId) override;
    AppMgr::CenterEntries getAppEntryListByScene(const QString& scene) override;
    std::shared_ptr<KAppCenterEntry> getAppEntry(const QString& appId, const QString& entryId) override;
    std::shared_ptr<KAppCenterEntry> getAppEntry(const QString& appId) override;
    QVariant getTopicValue(const QString& topicId, AppMgr::TopicInfoKeyType key) override;
    QList<KAppObj*> getAppListByScene(const QString& scene) override;
    QStringList getCategoryOrderList() override;
    QMap<QString, QString> getCategoryDescMap() override;
    QStringList getSceneEntryList() override;
    QStringList getNavOrderList() override;
    QStringList getPageTopicList(const QString& page) override;
    QStringList getAppListByTopicId(const QString& topicId) override;
    QVariant getTopicInfoValue(const QString& topicId, AppMgr::TopicInfoKeyType key) override;
    QStringList getGuessYouLikeList() override;
    QByteArray getComponentInfo() override;
    QString appSearch(const QString& text, const QString& category, AppMgr::AppSceneType scene) override;
    QString updateRecommandApps(const QString& scene, const QString& page, const QString& source,
                                const QByteArray& data, int count) override;
    QString updateAppConfig(AppMgr::TaskType type, const QVariant& parameter) override;
    QIcon getIcon(const QString& iconName, bool isOnline) override;
    void addIconUrl(const QString& iconName, const QStringList& urls) override;
    void addIconUrl(const QString& iconName, const QString& url) override;
    QIcon bindIconColor(const QIcon& icon, const QString& colorName) override;
    void setupIconLoader() override;
    AppMgr::IKAppCallChainMgr* getAppCallChainMgr() override;
    QSet<QString> getAppIds() override;
    QByteArray getRecommandAppsInfo() override;
    AppMgr::IKAppCallChain* getAppCallChain(KAppObj* app) override;
    QStringList getIconLocalPath(const QString& iconName) override;
    QString getIconLocalSaveDir() override;

private:
    void read();
    void becomeLoaded();
    void endTasks();
    QString beginTask(AppMgr::TaskType type);
    std::shared_ptr<KAppCenterEntry> entryOf(const QString& appId) const;
    AppMgr::CenterEntries entriesOf(const QStringList& appIds) const;

    KeptDocument m_source;
    // Starts as the catalogue of an empty text: isEmpty() is true, and app() gives an empty object
    // for each ID.
    Catalogue m_catalogue;
    // Apps are kept when the catalogue no longer contains them, because other objects may use them.
    QHash<QString, App*> m_apps;
    // Declared after m_apps, so it is created later and destroyed earlier than the map. It is held
    // by value: a pointer to it is valid only as long as the manager, and must not be deleted.
    AppRunner m_runner;
    // The keys are text, so iteration follows the order of characters: "10" comes before "9".
    QMap<QString, AppMgr::TaskType> m_tasks;
    int m_lastTask = 0;
    bool m_isInited = false;
    bool m_isLoaded = false;
};
