#pragma once

#include "plugins/instance/IKPluginKeeper.h"

#include <QStringList>
#include <QVariantMap>

class KPlugin;
class KPluginUiMgr;
class KPluginUpgradeManager;
struct Attribute;

// What stands behind KPluginManager: the library's own manager, or one that an add-on brings. It lives on the
// GUI thread and keeps all plug-ins of the process.
class CORVANE_EXPORT IKPluginMgr : public IKPluginKeeper
{
    Q_OBJECT

public:
    using IKPluginKeeper::IKPluginKeeper;

    virtual void init() = 0;
    virtual bool isInited() = 0;
    // Whether this program is to have no plug-ins: nothing is ever announced then.
    virtual bool isForbidden() { return false; }
    // Ends everything; nothing begins again.
    virtual void term() = 0;

    virtual void setAutoLoadRunner(bool isAutomatic) = 0;
    virtual void loadRunner() = 0;
    virtual bool isRunnerLoadSuccess() const = 0;
    virtual bool isDistributerLoadFinished() const = 0;
    virtual void setRunnerManager(IRunnerMgr* manager) = 0;

    // Mode 0 reads the lists on this machine first, mode 1 leaves them until the servers have answered.
    virtual void load(int loadMode) = 0;
    virtual void reload() = 0;
    virtual void loadEx() = 0;
    // Whether there are plug-ins, and whether this has been announced.
    virtual bool loaded() const = 0;
    virtual bool isLoadFinished() const = 0;
    virtual bool isSetupPlgLoadFinished() const = 0;

    virtual KPlugin* getPlugin(const QString& name) = 0;
    virtual KPlugin* getUpgradedPlugin(const QString& name) = 0;
    virtual KPlugin* getPluginByApiNamespace(const QString& apiNamespace) = 0;
    virtual void getApiNamespaceList(QMap<QString, QStringList>& namespaces) = 0;
    virtual KPlugin* getPluginByHostName(const QString& hostName, const QString& name) = 0;
    virtual int count() const = 0;
    virtual KPlugin* getPluginByIdx(int index) = 0;
    virtual bool queryPluginCurrentAttr(const QString& name, const QString& key, QString* value) const = 0;

    // Where the plug-in's files are, or would be if the suite had installed it.
    virtual QString getPluginPath(const QString& name, bool localFirst) = 0;
    virtual QString getPluginFrameworkPath(const QString& name, bool localFirst) = 0;
    virtual QString getPluginResourcePath(const QString& name, bool localFirst) = 0;

    virtual uint runPlugin(const QString& name, const QVariantMap& parameters) = 0;
    virtual uint runPluginByHostName(const QString& hostName, const QString& name,
                                     const QVariantMap& parameters) = 0;
    virtual void invokePluginApi(const QString& name, const QVariantMap& parameters) = 0;

    // What every page finds that plug-ins bring.
    virtual void registBaseJsApi() = 0;

    virtual void registerPluginInstance(const QString& name, QObject* object) = 0;
    virtual void unRegisterPluginInstance(const QString& name) = 0;
    virtual void clearPluginInstances() = 0;

    virtual KPluginUpgradeManager* getPluginUpgradeManager() = 0;

    // Of any program's plug-ins; the folder is filled when there is one here.
    virtual bool getPluginAttrByHost(const QString& host, const QString& name, Attribute* attribute,
                                     QString* folder) = 0;
    // Of several at once; false when the manager can't tell, and then the list stays as it is.
    virtual bool getPluginAttrList(const QStringList& names, QList<Attribute>& attributes) = 0;
    virtual KPluginUiMgr* getUIManager() = 0;

Q_SIGNALS:
    // Once: the lists are read and can be used.
    void loadFinished();
    void reloadFinished();
    void distributerLoadFinished();
    // Another version of a plug-in has come; isFirst: there was none besides the current one.
    void upgradePluginFinished(const QString& name, bool isFirst);
    void pluginInstanceObjectRegisted(const QString& name);
    // For reports.
    void sendInfo(int kind, int code, const QStringList& values);
};
