#include "plugins/manager/KPluginManagerPrivate.h"

#include "core/ProgramStart.h"
#include "platform/Settings.h"
#include "platform/UserFolder.h"
#include "platform/krt/PerfSpan.h"
#include "platform/krt/dirs.h"
#include "platform/krt/kcmc.h"
#include "platform/krt/settings.h"
#include "plugins/instance/KPlugin.h"
#include "plugins/instance/KPluginReport.h"
#include "plugins/instance/PluginFolders.h"
#include "plugins/lists/KPluginListParser.h"
#include "plugins/lists/PluginListRefresh.h"
#include "plugins/manager/KPluginUpgradeManager.h"
#include "plugins/manager/kpluginconfig.h"
#include "plugins/services/KPluginApiMgr.h"
#include "plugins/services/KPluginMgrApiNamespaceMgr.h"
#include "plugins/services/KPluginNetFlowController.h"
#include "plugins/ui/KPluginUiMgr.h"
#include "runtime/KxLoggerLite.h"
#include "runtime/threads/KThreadTiming.h"

using namespace std::chrono_literals;

namespace {

constexpr int LocalLists = 0;
constexpr int ServersFirst = 1;

void log(const QString& message)
{
    KxLoggerLite::writeInfo("kpluginmgr", "KPluginManagerPrivate::" + message);
}

// Returns whether this program may not use plug-ins.
bool isForbiddenHost()
{
    static const bool isForbidden = krt::KPluginsSettings()
                                        .value("kpluginmgr/forBiddenHost", "mavmisc")
                                        .toString()
                                        .split(';')
                                        .contains(QCoreApplication::applicationName());
    return isForbidden;
}

bool hasChannel()
{
    return krt::kcmc::support("PluginChannelV2Protocol");
}

QString addonsIn(const QString& folder, const QString& name)
{
    platform::makeUserFolder(folder + "/addons");
    return folder + "/addons/" + name;
}

} // namespace

KPluginManagerPrivate::KPluginManagerPrivate(QObject* parent)
    : IKPluginMgr(parent)
    , m_parser(new KPluginListParser(this))
    , m_refresh(new PluginListRefresh(this))
    , m_upgrades(new KPluginUpgradeManager(this))
    , m_ui(new KPluginUiMgr(this))
    , m_pageApis(new KPluginApiMgr(this))
    , m_apiNamespaces(new KPluginMgrApiNamespaceMgr(this))
    , m_pools(std::make_unique<KPluginThreadPoolMgr>())
{
    connect(m_parser, &KPluginListParser::upgradePluginFinished, this,
            &KPluginManagerPrivate::upgradePluginFinished);
    connect(m_parser, &KPluginListParser::parserPluginListSucc, this, [this](const QString& source) {
        log(QString("onPluginListParserSucc plugin list parser succ.strExtend info=[%1]").arg(source));
        m_hasPlugins = true;
    });
    connect(m_parser, &KPluginListParser::checkPluginApiNamespaceAttr, m_apiNamespaces,
            [this](const QString& namespaces, const QString& name) {
                m_apiNamespaces->addApiNamespaceList(name, namespaces);
            });
    connect(m_parser, &KPluginListParser::initV2Finished, this, [this] {
        if (std::exchange(m_isWaitingForChannel, false))
            announce();
    });
    connect(m_refresh, &PluginListRefresh::finished, this, &KPluginManagerPrivate::onRefreshFinished);
    connect(&m_refreshTimer, &QTimer::timeout, m_refresh, &PluginListRefresh::start);
    connect(this, &KPluginManagerPrivate::sendInfo, this, KPluginReport::sendPluginsInfo);
}

KPluginManagerPrivate::~KPluginManagerPrivate()
{
    const krt::PerfMethodSpan span("KPluginManagerPrivate::~KPluginManagerPrivate");
    term();
}

bool KPluginManagerPrivate::getPluginAttrByHost(const QString& host, const QString& name,
                                                Attribute* attribute, QString* folder)
{
    return m_parser->getPluginAttrByHost(host, name, attribute, folder);
}

bool KPluginManagerPrivate::isForbidden()
{
    return isForbiddenHost();
}

void KPluginManagerPrivate::init()
{
    const krt::PerfMethodSpan span("corvane:KPluginManagerPrivate:init");
    if (isForbiddenHost()) {
        log("init.forbidden mgr");
        return;
    }
    if (m_isInitStarted || m_isTerminated)
        return;
    m_isInitStarted = true;
    if (const KThreadTiming* const start = corvane::comingStart())
        connect(start, &KThreadTiming::threadTiming, this, &KPluginManagerPrivate::doInit);
    else
        doInit();
}

void KPluginManagerPrivate::doInit()
{
    const krt::PerfMethodSpan span("KPluginManagerPrivate::doInit");
    if (m_isInited || m_isTerminated)
        return;
    m_isInited = true;
    const bool isOnline = krt::kcmc::support("OnlinePlugin");
    if (!krt::kcmc::support("PluginsPlatformV1")) {
        QTimer::singleShot(0, this, &KPluginManagerPrivate::onLoadRunner);
        QTimer::singleShot(0, m_ui, &KPluginUiMgr::load);
        if (isOnline)
            onLoadFinished();
        else
            load(LocalLists);
        log("doInit Forbid Dispatch Plugin Platform");
        return;
    }
    doLoadDistributer();
    QTimer::singleShot(0, this, &KPluginManagerPrivate::onLoadRunner);
    QTimer::singleShot(0, m_ui, &KPluginUiMgr::load);
    if (isOnline && !KPluginListParser::isHotUpgradeDisabled())
        startRefreshTimer();
    const bool areServersFirst = qApp->property("kpluginmanager_init_prefer_online").isValid();
    // Without a connection, the servers would never respond, so local lists are used.
    const int mode = areServersFirst && isOnline ? ServersFirst : LocalLists;
    log(QString("doInit mode:%1,current host name:%2").arg(mode).arg(QCoreApplication::applicationName()));
    load(mode);
}

void KPluginManagerPrivate::startRefreshTimer()
{
    const platform::Settings settings(
        "HKEY_CURRENT_USER\\Software\\Halvane\\Divive\\6.0\\vekcloudsvr\\Application Settings");
    const int seconds = settings.value("CheckUpdateIntervalSec").toInt();
    m_refreshTimer.start(seconds > 0 ? std::chrono::seconds(seconds) : 2h);
}

// Loads the lists. loadFinished() is delayed until the blacklist has been applied, because receivers may load
// plug-ins that are on it.
void KPluginManagerPrivate::load(int loadMode)
{
    if (m_isTerminated)
        return;
    log(QString("load loadMode:%1").arg(loadMode));
    m_isLoadBegun = true;
    ++m_loads;
    if (loadMode == LocalLists) {
        doAfterUpdate();
        m_parser->parselSetupPlugins();
    }
    m_parser->loadPluginsBlackList();
    m_parser->loadSetUpPlugins();
    --m_loads;
    QTimer::singleShot(0, m_refresh, &PluginListRefresh::start);
    if (hasChannel())
        QTimer::singleShot(0, m_parser, &KPluginListParser::startChannelRequest);
    if (m_loads == 0 && std::exchange(m_isAnnouncementDue, false))
        onLoadFinished();
}

void KPluginManagerPrivate::reload()
{
    m_isReloading = true;
    load(LocalLists);
}

void KPluginManagerPrivate::loadEx()
{
    onLoadFinished();
}

void KPluginManagerPrivate::doAfterUpdate()
{
    log("doAfterUpdate");
    if (hasChannel())
        m_parser->initPluginListV2();
    if (krt::kcmc::support("OnlinePlugin")) {
        if (!KPluginListParser::isPluginListReady()) {
            KxLoggerLite::writeWarning("kpluginmgr", "KPluginManagerPrivate::doAfterUpdate ready:0");
            return;
        }
        // Another program has just written newer lists. The refresh waits until it has finished.
        if (m_parser->initPluginList() == KPluginListParser::IsForOtherIndex && !m_isAnnounced)
            return;
    }
    onLoadFinished();
}

void KPluginManagerPrivate::onLoadFinished()
{
    const krt::PerfMethodSpan span("KPluginManagerPrivate::onLoadFinished");
    if (m_isTerminated)
        return;
    if (m_loads > 0) {
        m_isAnnouncementDue = true;
        return;
    }
    log(QString("onLoadFinished bReload:%1,bLoadFinished :%2,bLoadSuccessed:%3")
            .arg(int(m_isReloading))
            .arg(int(m_isAnnounced))
            .arg(int(m_hasPlugins)));
    announce();
    if (std::exchange(m_isReloading, false))
        Q_EMIT reloadFinished();
}

void KPluginManagerPrivate::announce()
{
    const bool isChannelAwaited =
        !m_isAnnounced && m_isLoadBegun && hasChannel() && krt::kcmc::support("PluginsListV2Init");
    // If there were no local lists, this is the first call.
    if (isChannelAwaited)
        m_parser->initPluginListV2();
    m_isWaitingForChannel = isChannelAwaited && !m_parser->isPluginListV2Ready();
    if (m_isWaitingForChannel) {
        log("onLoadFinished wait for v2 init finished just once");
        return;
    }
    if (std::exchange(m_isAnnounced, true))
        return;
    log("onLoadFinished emit loadFinished now");
    Q_EMIT loadFinished();
}

void KPluginManagerPrivate::onRefreshFinished(bool hasNewLists)
{
    if (m_isTerminated)
        return;
    const bool hasOlderLists = m_parser->parsedIndexFileVersion() < KPluginListParser::getIndexFileVersion();
    if (hasNewLists || !m_hasPlugins || hasOlderLists)
        doAfterUpdate();
    onLoadFinished();
}

void KPluginManagerPrivate::term()
{
    if (std::exchange(m_isTerminated, true))
        return;
    log("ensureClear");
    m_hasPlugins = m_isAnnounced = m_isReloading = m_isWaitingForChannel = false;
    m_refreshTimer.stop();
    m_refresh->stop();
    if (KPluginNetFlowController* const controller = KPluginNetFlowController::instance())
        controller->term();
    m_parser->term();
    termDistributer();
    m_isRunnerLoaded = m_hasRunnerEnded = m_isDistributerLoaded = m_hasDistributerEnded = false;
    // Released first, so that no new tasks can be started while the threads end.
    const std::unique_ptr<KPluginThreadPoolMgr> pools = std::move(m_pools);
    pools->term();
    clearPluginInstances();
}

bool KPluginManagerPrivate::isSetupPlgLoadFinished() const
{
    return m_parser->isSetupPlgLoadFinished();
}

KPlugin* KPluginManagerPrivate::getPlugin(const QString& name)
{
    return m_parser->getPlugin(name);
}

KPlugin* KPluginManagerPrivate::getUpgradedPlugin(const QString& name)
{
    return m_parser->getUpgradedPlugin(name);
}

KPlugin* KPluginManagerPrivate::getPluginByApiNamespace(const QString& apiNamespace)
{
    return m_parser->getPluginByApiNamespace(apiNamespace);
}

void KPluginManagerPrivate::getApiNamespaceList(QMap<QString, QStringList>& namespaces)
{
    m_apiNamespaces->getApiNamespaceList(namespaces);
}

KPlugin* KPluginManagerPrivate::getPluginByHostName(const QString&, const QString& name)
{
    return getPlugin(name);
}

int KPluginManagerPrivate::count() const
{
    return m_parser->count();
}

KPlugin* KPluginManagerPrivate::getPluginByIdx(int index)
{
    return m_parser->getPluginByIdx(index);
}

bool KPluginManagerPrivate::queryPluginCurrentAttr(const QString& name, const QString& key,
                                                   QString* value) const
{
    return m_parser->queryPluginCurrentAttr(name, key, value);
}

// Returns null if the plug-in isn't loaded yet. The load continues then.
KPlugin* KPluginManagerPrivate::loadedPlugin(const QString& name, bool localFirst)
{
    KPlugin* const plugin = getPlugin(name);
    if (!plugin)
        return nullptr;
    const bool isLoaded =
        (localFirst && plugin->load(KPlugin::Option_OnlyLocal, KPlugin::Load_Auto) == KPlugin::Loaded) ||
        plugin->load(KPlugin::Option_Default, KPlugin::Load_Auto) == KPlugin::Loaded;
    return isLoaded ? plugin : nullptr;
}

QString KPluginManagerPrivate::getPluginPath(const QString& name, bool localFirst)
{
    if (const KPlugin* const plugin = loadedPlugin(name, localFirst))
        return plugin->localPath();
    QString folder;
    return kpluginconfig::hasPlugin(name, folder, QString())
               ? folder
               : corvane::getPluginDirPath(corvane::PluginFolder_Installed, true) + '/' + name;
}

QString KPluginManagerPrivate::getPluginFrameworkPath(const QString& name, bool localFirst)
{
    const KPlugin* const plugin = loadedPlugin(name, localFirst);
    return plugin ? plugin->localPath() : addonsIn(krt::dirs::frameworks(), name);
}

QString KPluginManagerPrivate::getPluginResourcePath(const QString& name, bool localFirst)
{
    const KPlugin* const plugin = loadedPlugin(name, localFirst);
    return plugin ? plugin->resourcePath() : addonsIn(krt::dirs::resources(), name);
}

uint KPluginManagerPrivate::runPlugin(const QString& name, const QVariantMap& parameters)
{
    if (KPlugin* const plugin = getPlugin(name))
        return plugin->run(parameters);
    KxLoggerLite::writeWarning("kpluginmgr", "this program has no plug-in named " + name);
    return 0;
}

void KPluginManagerPrivate::invokePluginApi(const QString& name, const QVariantMap& parameters)
{
    if (KPlugin* const plugin = getPlugin(name))
        plugin->invokeWebPluginApi(parameters);
}

void KPluginManagerPrivate::registerPluginApiToJs(const QString& apiNamespace, ApiCreator creator)
{
    m_pageApis->addApiNameSpaceToJs(apiNamespace, creator);
}

void KPluginManagerPrivate::registBaseJsApi()
{
    m_pageApis->addApiNameSpaceToJs();
}

void KPluginManagerPrivate::registerPluginInstance(const QString& name, QObject* object)
{
    m_instances.insert(name, object);
    Q_EMIT pluginInstanceObjectRegisted(name);
}

void KPluginManagerPrivate::unRegisterPluginInstance(const QString& name)
{
    m_instances.remove(name);
}

void KPluginManagerPrivate::clearPluginInstances()
{
    m_instances.clear();
}

QObject* KPluginManagerPrivate::getPluginInstance(const QString& name)
{
    return m_instances.value(name);
}

#include "moc_KPluginManagerPrivate.cpp"
