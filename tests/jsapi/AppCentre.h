#pragma once

#include "plugins/apps/IKAppMgr.h"
#include "plugins/apps/KAppContext.h"
#include "plugins/apps/KAppObj.h"
#include "plugins/apps/KAppRunner.h"

#include <QPixmap>

namespace support {

// An application that is installed as soon as it is asked to be.
class App : public KAppObj
{
public:
    explicit App(const QString& name)
        : name(name)
    {}
    void load(bool, bool) override
    {
        Q_EMIT loadProgress(0.5);
        isThere = !name.startsWith("broken");
        isThere ? Q_EMIT loadSuccess() : Q_EMIT loadFailed();
    }
    bool cancelLoad() override { return false; }
    bool isLoaded() override { return isThere; }
    bool isLoading() override { return false; }
    bool isDownloaded() override { return isThere; }
    bool isExist() override { return isThere; }
    bool isValid() override { return true; }
    QString appId() const override { return name; }
    QVariant getProp(const char* property, const QVariant&) const override
    {
        return qstrcmp(property, "name") ? property + QString(" of ") + name : name;
    }
    QString appFilePath() const override { return {}; }
    const AppMgr::AppInfo& appInfo() const override { return icons; }
    bool run(const KAppContext& context) override
    {
        launches << context;
        return true;
    }

    const QString name;
    const AppMgr::AppInfo icons{"centre", "star", "quick", "default", {}};
    bool isThere = false;
    QList<KAppContext> launches;
};

class AppStarter : public KAppRunner
{
public:
    bool runApp(const QString& appId, const std::shared_ptr<KAppContext>& context,
                const std::shared_ptr<AppMgr::RunFinished>&, int) override
    {
        started = appId;
        launch = *context;
        return true;
    }
    QString started;
    KAppContext launch;
};

// A catalogue of a few applications, and nothing else.
class AppCentre : public AppMgr::IKAppMgr
{
public:
    App notes{"notes"}, broken{"broken notes"}, webDialog{"webdialog"};
    AppStarter starter;

    KAppObj* getApp(const QString& appId) override
    {
        for (App* app : {&notes, &broken, &webDialog}) {
            if (app->name == appId)
                return app;
        }
        return nullptr;
    }
    KAppRunner* getAppRunner() override { return &starter; }
    QIcon getIcon(const QString& name, bool) override
    {
        QPixmap icon(64, 64);
        icon.fill(name == "default" ? Qt::red : Qt::blue);
        return icon;
    }

    void init() override {}
    bool isInited() override { return true; }
    bool isLoaded() override { return true; }
    void term() override {}
    std::shared_ptr<KAppScheme> getAppScheme(const QString&, AppMgr::AppSceneType, const QString&) override
    {
        return {};
    }
    std::shared_ptr<KAppScheme> getAppScheme(const QString&, qint64) override { return {}; }
    AppMgr::EntryGroups getEntryGroupList(const QString&) override { return {}; }
    AppMgr::EntryGroups getSubEntryGroupList(const QString&) override { return {}; }
    AppMgr::DeltaGroups getDeltaGroupList(const QString&) override { return {}; }
    QStringList getTopicIdList(const QString&) override { return {}; }
    AppMgr::CenterEntries getAppEntryListByTopicId(const QString&) override { return {}; }
    AppMgr::CenterEntries getAppEntryListByScene(const QString&) override { return {}; }
    std::shared_ptr<KAppCenterEntry> getAppEntry(const QString&, const QString&) override { return {}; }
    std::shared_ptr<KAppCenterEntry> getAppEntry(const QString&) override { return {}; }
    QVariant getTopicValue(const QString&, AppMgr::TopicInfoKeyType) override { return {}; }
    QList<KAppObj*> getAppListByScene(const QString&) override { return {}; }
    QStringList getCategoryOrderList() override { return {}; }
    QMap<QString, QString> getCategoryDescMap() override { return {}; }
    QStringList getSceneEntryList() override { return {}; }
    QStringList getNavOrderList() override { return {}; }
    QStringList getPageTopicList(const QString&) override { return {}; }
    QStringList getAppListByTopicId(const QString&) override { return {}; }
    QVariant getTopicInfoValue(const QString&, AppMgr::TopicInfoKeyType) override { return {}; }
    QStringList getGuessYouLikeList() override { return {}; }
    QByteArray getComponentInfo() override { return {}; }
    QString appSearch(const QString&, const QString&, AppMgr::AppSceneType) override { return {}; }
    QString updateRecommandApps(const QString&, const QString&, const QString&, const QByteArray&,
                                int) override
    {
        return {};
    }
    QString updateAppConfig(AppMgr::TaskType, const QVariant&) override { return {}; }
    void addIconUrl(const QString&, const QStringList&) override {}
    void addIconUrl(const QString&, const QString&) override {}
    QIcon bindIconColor(const QIcon& icon, const QString&) override { return icon; }
    void setupIconLoader() override {}
    AppMgr::IKAppCallChainMgr* getAppCallChainMgr() override { return nullptr; }
    QSet<QString> getAppIds() override { return {}; }
    QByteArray getRecommandAppsInfo() override { return {}; }
    AppMgr::IKAppCallChain* getAppCallChain(KAppObj*) override { return nullptr; }
    QStringList getIconLocalPath(const QString&) override { return {}; }
    QString getIconLocalSaveDir() override { return {}; }
};

} // namespace support
