#include "plugins/manager/KPluginManager.h"

#include "core/KCoreApplication.h"
#include "core/KLibraries.h"
#include "core/UsageEvents.h"
#include "platform/krt/PerfSpan.h"
#include "platform/krt/info.h"
#include "platform/krt/kcmc.h"
#include "platform/krt/krt.h"
#include "platform/krt/settings.h"
#include "plugins/instance/PluginFolders.h"
#include "plugins/instance/PluginLog.h"
#include "plugins/instance/PluginSettings.h"
#include "plugins/manager/KPluginManagerPrivate.h"

#include <QDir>
#include <QLibrary>

#include <atomic>

namespace {

constexpr char InstanceProperty[] = "__KPluginManager__";
constexpr char AddOn[] = "kpluginmanager";

std::atomic<bool> isTerminated{false};

void log(const QString& message)
{
    if (isPluginLogEnabled())
        logPlugin("[KPluginManager::createImpl]: " + message);
}

bool isSettingOn(const char* name)
{
    return krt::KPluginsSettings().value(QString("kpluginmgr/") + name).toString() == "true";
}

QString installedFolder()
{
    return corvane::getPluginDirPath(corvane::PluginFolder_Installed, false) + '/' + AddOn;
}

// Returns the folder that the add-on's last update has stored for this version of the product.
QString registeredFolder()
{
    krt::KPluginsSettings settings;
    settings.beginGroup(AddOn);
    settings.beginGroup("pathentry");
    return settings.value("vekVersion").toString() == krt::info::version()
               ? settings.value("dllPath", installedFolder()).toString()
               : installedFolder();
}

// The implementation that was chosen, and the reason for not using the add-on.
struct Choice
{
    const char* error = "PLUGIN_MGR_NO_ERROR";
    const char* source = "PLUGIN_MGR_CORVANE";
    QString message;
    QString path;
};

void report(const Choice& choice)
{
    const int oneIn = qstrcmp(choice.error, "PLUGIN_MGR_NO_ERROR") == 0 ? 1000 : 1;
    const corvane::UsageValues values{
        {"event_version", "1.1"},      {"host_name", QCoreApplication::applicationName()},
        {"error_code", choice.error},  {"impl_source", choice.source},
        {"error_msg", choice.message}, {"path", choice.path},
        {"pb", QString::number(oneIn)}};
    // Reported later, because usage reports may not be available yet and mustn't delay the start.
    QMetaObject::invokeMethod(
        qApp,
        [values, oneIn] { corvane::postUsageEvent("corvane_kpluginmgr_kpluginmanager", values, oneIn); },
        Qt::QueuedConnection);
}

// Returns the add-on's implementation, or null and the reason in choice.
IKPluginMgr* createFromAddOn(KPluginManager* facade, Choice& choice)
{
    const bool isInstalledWanted = isSettingOn("forceSetupPlugin");
    const QString folder = isInstalledWanted ? installedFolder() : registeredFolder();
    const QString path = QDir(folder).filePath(krt::getLibFileName(AddOn));
    const bool isDownloaded =
        !isInstalledWanted && folder.contains(QString("/addons/pool/") + krt::info::PlatformTag);
    log(QString(" use normal impl,is setup:%1").arg(int(!isDownloaded)));

    const QSharedPointer<QLibrary> library = KLibraries::holdFile(path, &choice.message);
    if (!library) {
        choice.error = "PLUGIN_MGR_LIB_FAILED";
        log(" load kpluginmanager.dll failed,error is:" + choice.message);
        return nullptr;
    }
    using Create = QObject* (*)(KPluginManager*);
    const auto create = reinterpret_cast<Create>(library->resolve("CreatePlgMgrImplInst"));
    if (!create) {
        choice.error = "PLUGIN_MGR_RESOLVE_FAILED";
        log(" resolve kpluginmanager.dll failed");
        return nullptr;
    }
    auto* const manager = qobject_cast<IKPluginMgr*>(create(facade));
    if (!manager) {
        choice.error = "PLUGIN_MGR_CAST_FAILED";
        log(" qobject_cast IKPluginMgr failed");
        return nullptr;
    }
    // Keeps the add-on loaded for longer than KLibraries exists.
    static auto& kept = *new QVector<QSharedPointer<QLibrary>>;
    kept << library;
    choice.source = isDownloaded ? "PLUGIN_MGR_NORMALPLUGIN" : "PLUGIN_MGR_SETUPPLUGIN";
    choice.path = folder;
    return manager;
}

} // namespace

KPluginManager::KPluginManager(QObject* parent)
    : QObject(parent)
{
    createImpl();
}

KPluginManager::~KPluginManager()
{
    // Plug-ins can unregister objects until the manager is deleted.
    if (QCoreApplication* const application = QCoreApplication::instance())
        application->setProperty(InstanceProperty, QVariant());
}

KPluginManager* KPluginManager::getInstance()
{
    if (isTerminated || !corvane::application())
        return nullptr;
    return createPluginMgrInstance(true);
}

KPluginManager* KPluginManager::createPluginMgrInstance(bool isInitialised)
{
    const krt::PerfMethodSpan span("KPluginManager::createPluginMgrInstance");
    QCoreApplication* const application = QCoreApplication::instance();
    if (!application)
        return nullptr;
    auto* const known = application->property(InstanceProperty).value<QObject*>();
    auto* manager = qobject_cast<KPluginManager*>(known);
    if (!known) {
        isTerminated = false; // it was set for an earlier application object
        manager = new KPluginManager(application);
        application->setProperty(InstanceProperty, QVariant::fromValue<QObject*>(manager));
        connect(application, &QCoreApplication::aboutToQuit, manager, &KPluginManager::term);
    }
    if (manager && isInitialised && !manager->m_implementation->isInited())
        manager->m_implementation->init();
    return manager;
}

void KPluginManager::createImpl()
{
    const krt::PerfMethodSpan span("KPluginManager::createImpl");
    Choice choice;
    if (krt::kcmc::support("PluginBasedPluginManager") && !isSettingOn("forceCorvane"))
        m_implementation = createFromAddOn(this, choice);
    if (!m_implementation)
        m_implementation = new KPluginManagerPrivate(this);
    report(choice);
    IKPluginKeeper::setCurrent(m_implementation);
    connect(m_implementation, &IKPluginMgr::loadFinished, this, &KPluginManager::loadFinished);
    connect(m_implementation, &IKPluginMgr::runnerLoadFinished, this, &KPluginManager::runnerLoadFinished);
    connect(m_implementation, &IKPluginMgr::pluginInstanceObjectRegisted, this,
            &KPluginManager::pluginInstanceObjectRegisted);
}

void KPluginManager::registerPluginInstanceObject(const QString& name, QObject* object)
{
    if (KPluginManager* const manager = createPluginMgrInstance(false))
        manager->m_implementation->registerPluginInstance(name, object);
}

void KPluginManager::unRegisterPluginInstanceObject(const QString& name)
{
    if (KPluginManager* const manager = createPluginMgrInstance(false))
        manager->m_implementation->unRegisterPluginInstance(name);
}

QObject* KPluginManager::getPluginInstanceObject(const QString& name)
{
    KPluginManager* const manager = createPluginMgrInstance(false);
    return manager ? manager->m_implementation->getPluginInstance(name) : nullptr;
}

bool KPluginManager::isInited() const
{
    return m_implementation->isInited();
}

bool KPluginManager::getPluginAttrByHost(const QString& host, const QString& name, Attribute* attribute,
                                         QString* folder) const
{
    return m_implementation->getPluginAttrByHost(host, name, attribute, folder);
}

bool KPluginManager::getPluginAttrList(const QStringList& names, QList<Attribute>& attributes) const
{
    return m_implementation->getPluginAttrList(names, attributes);
}

KPluginUiMgr* KPluginManager::getUIManager() const
{
    return m_implementation->getUIManager();
}

bool KPluginManager::isForbidden() const
{
    return m_implementation->isForbidden();
}

bool KPluginManager::loaded() const
{
    return m_implementation->loaded();
}

bool KPluginManager::isLoadFinished() const
{
    return m_implementation->isLoadFinished();
}

bool KPluginManager::isSetupPlgLoadFinished() const
{
    return m_implementation->isSetupPlgLoadFinished();
}

void KPluginManager::loadEx()
{
    m_implementation->loadEx();
}

KPlugin* KPluginManager::getPlugin(const QString& name) const
{
    return m_implementation->getPlugin(name);
}

KPlugin* KPluginManager::getPluginByApiNamespace(const QString& apiNamespace) const
{
    return m_implementation->getPluginByApiNamespace(apiNamespace);
}

void KPluginManager::getApiNamespaceList(QMap<QString, QStringList>& namespaces) const
{
    m_implementation->getApiNamespaceList(namespaces);
}

KPlugin* KPluginManager::getPluginByHostName(const QString& hostName, const QString& name) const
{
    return m_implementation->getPluginByHostName(hostName, name);
}

int KPluginManager::count() const
{
    return m_implementation->count();
}

KPlugin* KPluginManager::getPluginByIdx(int index) const
{
    return m_implementation->getPluginByIdx(index);
}

bool KPluginManager::queryPluginCurrentAttr(const QString& name, const QString& key, QString* value) const
{
    return m_implementation->queryPluginCurrentAttr(name, key, value);
}

bool KPluginManager::queryPluginLatestAttr(const QString&, const QString&, QString*) const
{
    return false;
}

KPluginUpgradeManager* KPluginManager::getPluginUpgradeManager() const
{
    return m_implementation->getPluginUpgradeManager();
}

QString KPluginManager::getPluginPath(const QString& name, bool localFirst) const
{
    return m_implementation->getPluginPath(name, localFirst);
}

QString KPluginManager::getPluginFrameworkPath(const QString& name, bool localFirst) const
{
    return m_implementation->getPluginFrameworkPath(name, localFirst);
}

QString KPluginManager::getPluginResourcePath(const QString& name, bool localFirst) const
{
    return m_implementation->getPluginResourcePath(name, localFirst);
}

uint KPluginManager::runPlugin(const QString& name, const QVariantMap& parameters)
{
    return m_implementation->runPlugin(name, parameters);
}

uint KPluginManager::runPluginByHostName(const QString& hostName, const QString& name,
                                         const QVariantMap& parameters)
{
    return m_implementation->runPluginByHostName(hostName, name, parameters);
}

void KPluginManager::registBaseJsApi()
{
    m_implementation->registBaseJsApi();
}

void KPluginManager::invokePluginApi(const QString& name, const QVariantMap& parameters)
{
    m_implementation->invokePluginApi(name, parameters);
}

void KPluginManager::registerPluginApiToJs(const QString& apiNamespace, IKPluginKeeper::ApiCreator creator)
{
    m_implementation->registerPluginApiToJs(apiNamespace, creator);
}

void KPluginManager::setAutoLoadRunner(bool isAutomatic)
{
    m_implementation->setAutoLoadRunner(isAutomatic);
}

void KPluginManager::setRunnerManager(IRunnerMgr* manager)
{
    m_implementation->setRunnerManager(manager);
}

IRunnerMgr* KPluginManager::getRunnerManager() const
{
    return m_implementation->getRunnerManager();
}

bool KPluginManager::isRunnerLoadSuccess() const
{
    return m_implementation->isRunnerLoadSuccess();
}

bool KPluginManager::isRunnerLoadFinished() const
{
    return m_implementation->isRunnerLoadFinished();
}

bool KPluginManager::isDistributerLoadSuccess() const
{
    return m_implementation->isDistributerLoadSuccess();
}

bool KPluginManager::isDistributerLoadFinished() const
{
    return m_implementation->isDistributerLoadFinished();
}

KPluginThreadPoolMgr* KPluginManager::getThreadPoolMgr() const
{
    return m_implementation->getThreadPoolMgr();
}

void KPluginManager::term()
{
    isTerminated = true;
    m_implementation->term();
}

void KPluginManager::loadRunner()
{
    m_implementation->loadRunner();
}

bool isPluginLogEnabled()
{
    static const bool isEnabled =
        krt::kcmc::support("PluginLog") && pluginSettings().value("logEnable").toString() == "true";
    return isEnabled;
}

#include "moc_KPluginManager.cpp"
