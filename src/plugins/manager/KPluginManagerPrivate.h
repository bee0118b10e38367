#pragma once

#include "plugins/manager/IKPluginMgr.h"
#include "plugins/manager/KPluginThreadPoolMgr.h"

#include <QLibrary>
#include <QMap>
#include <QPointer>
#include <QTimer>

#include <memory>

class KPluginApiMgr;
class KPluginListParser;
class KPluginMgrApiNamespaceMgr;
class PluginListRefresh;

// The library's own implementation of the plug-in manager.
class KPluginManagerPrivate : public IKPluginMgr
{
    Q_OBJECT

public:
    explicit KPluginManagerPrivate(QObject* parent);
    ~KPluginManagerPrivate() override;

    void init() override;
    bool isInited() override { return m_isInited; }
    bool isForbidden() override;
    bool getPluginAttrByHost(const QString& host, const QString& name, Attribute* attribute,
                             QString* folder) override;
    bool getPluginAttrList(const QStringList&, QList<Attribute>&) override { return false; }
    KPluginUiMgr* getUIManager() override { return m_ui; }
    void term() override;

    void setAutoLoadRunner(bool isAutomatic) override;
    void loadRunner() override;
    bool isRunnerLoadSuccess() const override { return m_isRunnerLoaded; }
    bool isRunnerLoadFinished() const override { return m_hasRunnerEnded; }
    bool isDistributerLoadSuccess() const override { return m_isDistributerLoaded; }
    bool isDistributerLoadFinished() const override { return m_hasDistributerEnded; }
    void setRunnerManager(IRunnerMgr* manager) override { m_runnerManager = manager; }
    IRunnerMgr* getRunnerManager() override { return m_runnerManager; }

    void load(int loadMode) override;
    void reload() override;
    void loadEx() override;
    bool loaded() const override { return m_hasPlugins; }
    bool isLoadFinished() const override { return m_isAnnounced; }
    bool isSetupPlgLoadFinished() const override;

    KPlugin* getPlugin(const QString& name) override;
    KPlugin* getUpgradedPlugin(const QString& name) override;
    KPlugin* getPluginByApiNamespace(const QString& apiNamespace) override;
    void getApiNamespaceList(QMap<QString, QStringList>& namespaces) override;
    KPlugin* getPluginByHostName(const QString& hostName, const QString& name) override;
    int count() const override;
    KPlugin* getPluginByIdx(int index) override;
    bool queryPluginCurrentAttr(const QString& name, const QString& key, QString* value) const override;

    QString getPluginPath(const QString& name, bool localFirst) override;
    QString getPluginFrameworkPath(const QString& name, bool localFirst) override;
    QString getPluginResourcePath(const QString& name, bool localFirst) override;

    uint runPlugin(const QString& name, const QVariantMap& parameters) override;
    uint runPluginByHostName(const QString&, const QString&, const QVariantMap&) override { return 0; }
    void invokePluginApi(const QString& name, const QVariantMap& parameters) override;
    void registerPluginApiToJs(const QString& apiNamespace, ApiCreator creator) override;
    void registBaseJsApi() override;

    void registerPluginInstance(const QString& name, QObject* object) override;
    void unRegisterPluginInstance(const QString& name) override;
    void clearPluginInstances() override;
    QObject* getPluginInstance(const QString& name) override;

    KPluginUpgradeManager* getPluginUpgradeManager() override { return m_upgrades; }
    KPluginThreadPoolMgr* getThreadPoolMgr() override { return m_pools.get(); }

private:
    void doInit();
    void startRefreshTimer();
    void doAfterUpdate();
    void onLoadFinished();
    void announce();
    void onRefreshFinished(bool hasNewLists);
    KPlugin* loadedPlugin(const QString& name, bool localFirst);

    void doLoadDistributer();
    void onDistributerVerified(bool ok, const QString& path);
    void sendDistributerInfo(int code, const QString& path, const QString& error = {});
    void termDistributer();
    void onLoadRunner();
    void onPluginRunnerVerified(bool ok, const QString& path);
    void verify(const QString& path, void (KPluginManagerPrivate::*then)(bool, const QString&));

    KPluginListParser* const m_parser;
    PluginListRefresh* const m_refresh;
    KPluginUpgradeManager* const m_upgrades;
    KPluginUiMgr* const m_ui;
    KPluginApiMgr* const m_pageApis;
    KPluginMgrApiNamespaceMgr* const m_apiNamespaces;
    std::unique_ptr<KPluginThreadPoolMgr> m_pools;
    QMap<QString, QPointer<QObject>> m_instances;
    IRunnerMgr* m_runnerManager = nullptr;
    QTimer m_refreshTimer;

    bool m_isInitStarted = false;
    bool m_isInited = false;
    bool m_isTerminated = false;
    int m_loads = 0; // counts the loads in progress
    bool m_hasPlugins = false;
    bool m_isReloading = false;
    bool m_isAnnounced = false;
    bool m_isAnnouncementDue = false;
    bool m_isWaitingForChannel = false; // whether loadFinished() is delayed until the channel is ready
    bool m_isLoadBegun = false;

    // The library with the objects that start plug-ins. It must stay loaded while the manager exists.
    QSharedPointer<QLibrary> m_runner;
    // The library with the object that downloads plug-ins. It must stay loaded while the manager exists.
    QSharedPointer<QLibrary> m_distributer;
    int m_runnerRetrySeconds = 1;
    bool m_isRunnerLoaded = false;
    bool m_hasRunnerEnded = false;
    bool m_isDistributerLoaded = false;
    bool m_hasDistributerEnded = false;
};
