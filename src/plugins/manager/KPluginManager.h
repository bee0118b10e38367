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

// Knows every plug-in that this program can have, and where add-ons lie. The application object makes and
// owns the one of the process; it belongs to the GUI thread. Plug-ins can be asked for once loadFinished()
// has come or isLoadFinished() says so.
class CORVANE_EXPORT KPluginManager : public QObject
{
    Q_OBJECT

public:
    // Null outside a program of the suite and once it quits.
    static KPluginManager* getInstance();

    // Objects that plug-ins offer each other by name. The caller keeps them.
    static void registerPluginInstanceObject(const QString& name, QObject* object);
    static void unRegisterPluginInstanceObject(const QString& name);
    static QObject* getPluginInstanceObject(const QString& name);

    ~KPluginManager() override;

    bool isInited() const;
    // Whether this program is to have no plug-ins. Nobody has to wait for loadFinished() then.
    bool isForbidden() const;
    bool loaded() const;
    bool isLoadFinished() const;
    bool isSetupPlgLoadFinished() const;
    void loadEx();

    KPlugin* getPlugin(const QString& name) const;
    KPlugin* getPluginByApiNamespace(const QString& apiNamespace) const;
    // By plug-in, the name spaces that it says its pages' functions have.
    void getApiNamespaceList(QMap<QString, QStringList>& namespaces) const;
    KPlugin* getPluginByHostName(const QString& hostName, const QString& name) const;
    // By name, in their order.
    int count() const;
    KPlugin* getPluginByIdx(int index) const;
    // What the newest list says of a plug-in.
    bool queryPluginCurrentAttr(const QString& name, const QString& key, QString* value) const;
    // What a list that has yet to come would say isn't known: always false.
    bool queryPluginLatestAttr(const QString& name, const QString& key, QString* value) const;
    KPluginUpgradeManager* getPluginUpgradeManager() const;
    // What a plug-in of any of the suite's programs is, also of one that runs; the folder is filled when the
    // plug-in has one here.
    bool getPluginAttrByHost(const QString& host, const QString& name, Attribute* attribute,
                             QString* folder = nullptr) const;
    // Of several at once; the library's own manager answers false.
    bool getPluginAttrList(const QStringList& names, QList<Attribute>& attributes) const;
    // Where programs let plug-ins bring user interface.
    KPluginUiMgr* getUIManager() const;

    // Where the plug-in's files are, or would be if the suite had installed it. A plug-in that isn't here
    // begins to load. With localFirst an older copy is good enough.
    QString getPluginPath(const QString& name, bool localFirst) const;
    QString getPluginFrameworkPath(const QString& name, bool localFirst) const;
    QString getPluginResourcePath(const QString& name, bool localFirst) const;

    // Runs a plug-in, which is loaded first if necessary. "RunningParams" in the parameters is a map for the
    // plug-in itself. Returns 0 if this program has no such plug-in; see IRunner for one of your own.
    uint runPlugin(const QString& name, const QVariantMap& parameters);
    // The plug-in of another program. The library's own manager runs none.
    uint runPluginByHostName(const QString& hostName, const QString& name, const QVariantMap& parameters);
    // What every page finds that plug-ins bring.
    void registBaseJsApi();
    void invokePluginApi(const QString& name, const QVariantMap& parameters);
    // Lets pages find an object under its name space. Without a creator the plug-in that says in its record
    // that it has the name space is asked for it, once a page wants it.
    void registerPluginApiToJs(const QString& apiNamespace, IKPluginKeeper::ApiCreator creator);

    // What starts plug-ins is loaded by itself unless a program says no before it has started.
    void setAutoLoadRunner(bool isAutomatic);
    void setRunnerManager(IRunnerMgr* manager);
    IRunnerMgr* getRunnerManager() const;
    bool isRunnerLoadSuccess() const;
    bool isRunnerLoadFinished() const;
    bool isDistributerLoadSuccess() const;
    bool isDistributerLoadFinished() const;

    // Null once the program quits.
    KPluginThreadPoolMgr* getThreadPoolMgr() const;

public Q_SLOTS:
    void term();
    void loadRunner();

Q_SIGNALS:
    void loadFinished();
    void runnerLoadFinished();
    void pluginInstanceObjectRegisted(const QString& name);

private:
    friend class KCoreApplication;
    explicit KPluginManager(QObject* parent);
    static KPluginManager* createPluginMgrInstance(bool isInitialised);
    void createImpl();

    IKPluginMgr* m_implementation = nullptr;
};

// Whether the user's settings ask for what the plug-in manager does to be logged in detail.
CORVANE_EXPORT bool isPluginLogEnabled();
