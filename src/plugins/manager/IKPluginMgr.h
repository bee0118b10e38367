#pragma once

#include "plugins/instance/IKPluginKeeper.h"

#include <QStringList>
#include <QVariantMap>

class KPlugin;
class KPluginUiMgr;
class KPluginUpgradeManager;
struct Attribute;

// The implementation behind KPluginManager: the library's own, or one from an add-on. Owns all plug-ins of
// the process. GUI thread only.
class CORVANE_EXPORT IKPluginMgr : public IKPluginKeeper
{
    Q_OBJECT

public:
    using IKPluginKeeper::IKPluginKeeper;

    virtual void init() = 0;
    virtual bool isInited() = 0;
    // Returns whether this program may not use plug-ins. If so, loadFinished() is never emitted.
    virtual bool isForbidden() { return false; }
    // Shuts the manager down. It can't be used again.
    virtual void term() = 0;

    virtual void setAutoLoadRunner(bool isAutomatic) = 0;
    virtual void loadRunner() = 0;
    virtual bool isRunnerLoadSuccess() const = 0;
    virtual bool isDistributerLoadFinished() const = 0;
    virtual void setRunnerManager(IRunnerMgr* manager) = 0;

    // Loads the plug-in lists. With loadMode 0, reads the local lists first; with 1, waits for the servers'
    // response.
    virtual void load(int loadMode) = 0;
    virtual void reload() = 0;
    // Finishes loading the plug-in lists with the data that is available.
    virtual void loadEx() = 0;
    // Returns whether the plug-in lists have been read.
    virtual bool loaded() const = 0;
    // Returns whether loadFinished() has been emitted.
    virtual bool isLoadFinished() const = 0;
    // Returns whether the plug-ins that were installed with the suite have been read.
    virtual bool isSetupPlgLoadFinished() const = 0;

    virtual KPlugin* getPlugin(const QString& name) = 0;
    virtual KPlugin* getUpgradedPlugin(const QString& name) = 0;
    virtual KPlugin* getPluginByApiNamespace(const QString& apiNamespace) = 0;
    virtual void getApiNamespaceList(QMap<QString, QStringList>& namespaces) = 0;
    // Returns a plug-in of another program, or null if it isn't found.
    virtual KPlugin* getPluginByHostName(const QString& hostName, const QString& name) = 0;
    virtual int count() const = 0;
    virtual KPlugin* getPluginByIdx(int index) = 0;
    virtual bool queryPluginCurrentAttr(const QString& name, const QString& key, QString* value) const = 0;

    // Returns the folder of the plug-in, or the folder that the suite would install it in.
    virtual QString getPluginPath(const QString& name, bool localFirst) = 0;
    // Returns the folder with the plug-in's libraries, or the folder that the suite would install them in.
    virtual QString getPluginFrameworkPath(const QString& name, bool localFirst) = 0;
    // Returns the folder with the plug-in's resources, or the folder that the suite would install them in.
    virtual QString getPluginResourcePath(const QString& name, bool localFirst) = 0;

    virtual uint runPlugin(const QString& name, const QVariantMap& parameters) = 0;
    virtual uint runPluginByHostName(const QString& hostName, const QString& name,
                                     const QVariantMap& parameters) = 0;
    // Passes parameters to a running plug-in. Does nothing if it isn't running.
    virtual void invokePluginApi(const QString& name, const QVariantMap& parameters) = 0;

    // Registers the functions of the base plug-in API, which every page can call.
    virtual void registBaseJsApi() = 0;

    virtual void registerPluginInstance(const QString& name, QObject* object) = 0;
    virtual void unRegisterPluginInstance(const QString& name) = 0;
    virtual void clearPluginInstances() = 0;

    virtual KPluginUpgradeManager* getPluginUpgradeManager() = 0;

    // Reads the record of any program's plug-in. Sets `folder` if the plug-in has a copy on this machine.
    virtual bool getPluginAttrByHost(const QString& host, const QString& name, Attribute* attribute,
                                     QString* folder) = 0;
    // Reads the records of several plug-ins. If the manager can't do that, returns false and leaves
    // `attributes` unchanged.
    virtual bool getPluginAttrList(const QStringList& names, QList<Attribute>& attributes) = 0;
    virtual KPluginUiMgr* getUIManager() = 0;

Q_SIGNALS:
    // Emitted once, when the plug-in lists have been read and plug-ins can be used.
    void loadFinished();
    void reloadFinished();
    void distributerLoadFinished();
    // Emitted when another version of a plug-in has been added. isFirst is true if it is the first one
    // besides the current version.
    void upgradePluginFinished(const QString& name, bool isFirst);
    void pluginInstanceObjectRegisted(const QString& name);
    // Emitted to send a report, see KPluginReport.
    void sendInfo(int kind, int code, const QStringList& values);
};
