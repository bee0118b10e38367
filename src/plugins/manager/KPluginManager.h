#pragma once

#include "plugins/instance/IKPluginKeeper.h"

#include <QVariantMap>

class IKPluginMgr;
class IRunnerMgr;
class KPlugin;
class KPluginThreadPoolMgr;
class KPluginUiMgr;
class KPluginUpgradeManager;
struct Attribute;

// Finds and runs all plug-ins that this program can use, and finds add-ons. Created and owned by the
// application object. GUI thread only. Plug-ins are available when isLoadFinished() returns true or
// loadFinished() has been emitted.
class CORVANE_EXPORT KPluginManager : public QObject
{
    Q_OBJECT

public:
    // Returns the only instance. Returns null if there is no application object, and while the program quits.
    static KPluginManager* getInstance();

    // Registers an object under a name, so that other plug-ins can find it. Doesn't take ownership of
    // `object`.
    static void registerPluginInstanceObject(const QString& name, QObject* object);
    static void unRegisterPluginInstanceObject(const QString& name);
    static QObject* getPluginInstanceObject(const QString& name);

    ~KPluginManager() override;

    bool isInited() const;
    // Returns whether this program may not use plug-ins. If so, loadFinished() is never emitted.
    bool isForbidden() const;
    // Returns whether any plug-ins are known. More may be added until loadFinished() is emitted.
    bool loaded() const;
    // Returns whether loadFinished() has been emitted.
    bool isLoadFinished() const;
    // Returns whether the plug-ins that were installed with the suite have been read.
    bool isSetupPlgLoadFinished() const;
    // Finishes loading the plug-in lists with the data that is available.
    void loadEx();

    KPlugin* getPlugin(const QString& name) const;
    // Returns the plug-in that declares the namespace for its functions for pages, or null if there is none.
    KPlugin* getPluginByApiNamespace(const QString& apiNamespace) const;
    // Returns the namespaces that plug-ins declare for their functions for pages, keyed by plug-in.
    void getApiNamespaceList(QMap<QString, QStringList>& namespaces) const;
    // Returns a plug-in of another program, or null if it isn't found. The library's own implementation
    // ignores hostName.
    KPlugin* getPluginByHostName(const QString& hostName, const QString& name) const;
    int count() const;
    // Returns the plug-in at `index` in the order of names.
    KPlugin* getPluginByIdx(int index) const;
    // Reads a value of a plug-in from the newest plug-in list.
    bool queryPluginCurrentAttr(const QString& name, const QString& key, QString* value) const;
    // Always returns false, because the next plug-in list isn't known yet.
    bool queryPluginLatestAttr(const QString& name, const QString& key, QString* value) const;
    // Returns the object that finds versions which have been published since the program started.
    KPluginUpgradeManager* getPluginUpgradeManager() const;
    // Reads the record of a plug-in of any program of the suite, even while that program runs. Sets `folder`
    // if the plug-in has a copy on this machine.
    bool getPluginAttrByHost(const QString& host, const QString& name, Attribute* attribute,
                             QString* folder = nullptr) const;
    // Reads the records of several plug-ins. Returns false if the manager's implementation doesn't support
    // this; the library's own one doesn't.
    bool getPluginAttrList(const QStringList& names, QList<Attribute>& attributes) const;
    // Returns the object with which programs let plug-ins add user interface.
    KPluginUiMgr* getUIManager() const;

    // Returns the plug-in's folder, or the folder that the suite would install it in. If the plug-in isn't on
    // this machine, starts to download it. If localFirst is true, an older copy is used if there is one.
    QString getPluginPath(const QString& name, bool localFirst) const;
    // Returns the folder with the plug-in's libraries; otherwise like getPluginPath().
    QString getPluginFrameworkPath(const QString& name, bool localFirst) const;
    // Returns the folder with the plug-in's resources; otherwise like getPluginPath().
    QString getPluginResourcePath(const QString& name, bool localFirst) const;

    // Runs a plug-in, and loads it first if necessary. "RunningParams" in `parameters` is a map that is
    // passed to the plug-in. Returns 0 if this program has no such plug-in. To write a plug-in of your own,
    // see IRunner.
    uint runPlugin(const QString& name, const QVariantMap& parameters);
    // Runs a plug-in of another program. The library's own implementation doesn't support this and returns 0.
    uint runPluginByHostName(const QString& hostName, const QString& name, const QVariantMap& parameters);
    // Registers the functions of the base plug-in API, which every page can call.
    void registBaseJsApi();
    // Passes parameters to a running plug-in. Does nothing if it isn't running.
    void invokePluginApi(const QString& name, const QVariantMap& parameters);
    // Makes an object available to pages under apiNamespace. If `creator` is null, the plug-in that declares
    // the namespace in its record is asked for the object when a page first uses it.
    void registerPluginApiToJs(const QString& apiNamespace, IKPluginKeeper::ApiCreator creator);

    // Sets whether the add-on that starts plug-ins is loaded automatically. Call before the program has
    // started.
    void setAutoLoadRunner(bool isAutomatic);
    // Sets the object that starts plug-ins. Called by its add-on, which owns it.
    void setRunnerManager(IRunnerMgr* manager);
    IRunnerMgr* getRunnerManager() const;
    bool isRunnerLoadSuccess() const;
    bool isRunnerLoadFinished() const;
    // Returns whether the distributer is loaded, which is an add-on that can take over all downloads.
    bool isDistributerLoadSuccess() const;
    bool isDistributerLoadFinished() const;

    // Returns the thread pools on which plug-ins are loaded, or null while the program quits.
    KPluginThreadPoolMgr* getThreadPoolMgr() const;

public Q_SLOTS:
    void term();
    void loadRunner();

Q_SIGNALS:
    // Emitted once, when the plug-in lists have been read and plug-ins can be used.
    void loadFinished();
    // Emitted when the add-on that starts plug-ins has been loaded or couldn't be.
    void runnerLoadFinished();
    void pluginInstanceObjectRegisted(const QString& name);

private:
    friend class KCoreApplication;
    explicit KPluginManager(QObject* parent);
    static KPluginManager* createPluginMgrInstance(bool isInitialised);
    void createImpl();

    IKPluginMgr* m_implementation = nullptr;
};

// Returns whether the user's settings enable detailed logging of the plug-in manager.
CORVANE_EXPORT bool isPluginLogEnabled();
