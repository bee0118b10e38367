#pragma once

#include "platform/Export.h"
#include "plugins/apps/AppTypes.h"

#include <QHash>
#include <QIcon>
#include <QMap>
#include <QObject>
#include <QSet>
#include <QStringList>
#include <QVariantMap>

#include <memory>

class KAppCenterEntry;
class KAppCommonEntryGroup;
class KAppDeltaGroup;
class KAppObj;
class KAppRunner;
class KAppScheme;

namespace AppMgr {

class IKAppCallChain;
class IKAppCallChainMgr;

using CenterEntries = QList<std::shared_ptr<KAppCenterEntry>>;
using EntryGroups = QHash<qint64, std::shared_ptr<KAppCommonEntryGroup>>;
using DeltaGroups = QHash<qint64, std::shared_ptr<KAppDeltaGroup>>;

// The catalogue of apps, which the app manager's add-on implements. Called by KAppMgr only; use that class
// instead.
class CORVANE_EXPORT IKAppMgr : public QObject
{
    Q_OBJECT

public:
    explicit IKAppMgr(QObject* parent = nullptr)
        : QObject(parent)
    {}

    virtual void init() = 0;
    virtual bool isInited() = 0;
    virtual bool isLoaded() = 0;
    virtual void term() = 0;
    virtual KAppObj* getApp(const QString& appId) = 0;
    virtual KAppRunner* getAppRunner() = 0;
    // Returns the way to start an app's action from the given place, or null if there is none.
    virtual std::shared_ptr<KAppScheme> getAppScheme(const QString& appId, AppSceneType scene,
                                                     const QString& action) = 0;
    virtual std::shared_ptr<KAppScheme> getAppScheme(const QString& appId, qint64 schemeId) = 0;
    virtual EntryGroups getEntryGroupList(const QString& scene) = 0;
    virtual EntryGroups getSubEntryGroupList(const QString& scene) = 0;
    virtual DeltaGroups getDeltaGroupList(const QString& scene) = 0;
    virtual QStringList getTopicIdList(const QString& scene) = 0;
    virtual CenterEntries getAppEntryListByTopicId(const QString& topicId) = 0;
    virtual CenterEntries getAppEntryListByScene(const QString& scene) = 0;
    virtual std::shared_ptr<KAppCenterEntry> getAppEntry(const QString& appId, const QString& entryId) = 0;
    virtual std::shared_ptr<KAppCenterEntry> getAppEntry(const QString& appId) = 0;
    virtual QVariant getTopicValue(const QString& topicId, TopicInfoKeyType key) = 0;
    virtual QList<KAppObj*> getAppListByScene(const QString& scene) = 0;
    virtual QStringList getCategoryOrderList() = 0;
    virtual QMap<QString, QString> getCategoryDescMap() = 0;
    virtual QStringList getSceneEntryList() = 0;
    virtual QStringList getNavOrderList() = 0;
    virtual QStringList getPageTopicList(const QString& page) = 0;
    virtual QStringList getAppListByTopicId(const QString& topicId) = 0;
    virtual QVariant getTopicInfoValue(const QString& topicId, TopicInfoKeyType key) = 0;
    virtual QStringList getGuessYouLikeList() = 0;
    virtual QByteArray getComponentInfo() = 0;
    // Starts to search for apps and returns the search's ID. appSearchFinished() is emitted with the result.
    virtual QString appSearch(const QString& text, const QString& category, AppSceneType scene) = 0;
    // Updates the recommended apps and returns the task's ID. updateAppConfigFinished() is emitted with the
    // result.
    virtual QString updateRecommandApps(const QString& scene, const QString& page, const QString& source,
                                        const QByteArray& data, int count) = 0;
    // Updates data of the catalogue and returns the task's ID. updateAppConfigFinished() is emitted with the
    // result.
    virtual QString updateAppConfig(TaskType type, const QVariant& parameter) = 0;
    virtual QIcon getIcon(const QString& iconName, bool isOnline) = 0;
    virtual void addIconUrl(const QString& iconName, const QStringList& urls) = 0;
    virtual void addIconUrl(const QString& iconName, const QString& url) = 0;
    virtual QIcon bindIconColor(const QIcon& icon, const QString& colorName) = 0;
    virtual void setupIconLoader() = 0;
    virtual IKAppCallChainMgr* getAppCallChainMgr() = 0;
    virtual QSet<QString> getAppIds() = 0;
    virtual QByteArray getRecommandAppsInfo() = 0;
    virtual IKAppCallChain* getAppCallChain(KAppObj* app) = 0;
    virtual QStringList getIconLocalPath(const QString& iconName) = 0;
    virtual QString getIconLocalSaveDir() = 0;

Q_SIGNALS:
    void initFinished();
    void loadFinished();
    void appSearchFinished(const QString& searchId, const QVariantMap& result);
    void loadIconFinished(const QString& iconName);
    void updateAppConfigFinished(const QString& taskId, const AppMgr::TaskType type, const QByteArray& data);
    void notifyAppDataUpdate();
    void appListChanged();
};

} // namespace AppMgr

// The functions of the add-on "kappmgr".
extern "C" {
// Creates the catalogue and registers it with KAppMgr.
Q_DECL_EXPORT void CreateAppImplInst();
Q_DECL_EXPORT void DestroyAppImplInst();
}
