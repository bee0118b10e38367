#include "plugins/services/KPluginInfoCollector.h"

#include "core/KCoreApplication.h"
#include "core/UsageEvents.h"
#include "platform/Modules.h"
#include "platform/PerApplication.h"
#include "platform/krt/dirs.h"
#include "platform/krt/krt.h"
#include "platform/krt/onlineparams.h"
#include "platform/krt/settings.h"
#include "plugins/instance/PluginFolders.h"
#include "plugins/manager/KPluginManager.h"
#include "plugins/manager/PluginFiles.h"
#include "runtime/KxLoggerLite.h"
#include "services/remoteconfig/KTessel.h"
#include "services/remoteconfig/KTesselData.h"
#include "services/remoteconfig/KTesselValue.h"
#include "services/remoteconfig/RemoteRules.h"

#include <QDir>
#include <QFileInfo>
#include <QRegularExpression>
#include <QThread>

#include <cmath>

namespace {

constexpr char Event[] = "corvane_kpluginmgr_kplugin_startup";
constexpr qint64 RatesGroup = 5010;
constexpr int UsualRate = 1000;
const QString NoVersion = QStringLiteral("0.0.0.0");

struct ModuleInfo
{
    QString folder;
    QString name;
    QString version;
    bool isPlugin = false;
};

// Returns information about a library that this process has loaded. The name is empty if it isn't loaded or
// doesn't belong to a plug-in.
ModuleInfo getModuleInfo(const QString& moduleName)
{
    const QString file = krt::getLibFileName(moduleName);
    for (const platform::LoadedModule& module : platform::loadedModules()) {
        const QFileInfo library(module.path);
        if (moduleName.isEmpty() || library.fileName() != file)
            continue;
        ModuleInfo info{library.absolutePath(), moduleName, NoVersion};
        const QString last = QFileInfo(info.folder).fileName();
        const QString pool = corvane::getPluginDirPath(corvane::PluginFolder_Pool, false);
        if (info.folder.startsWith(pool + '/')) {
            // The name itself can contain underscores.
            static const QRegularExpression versioned("^(\\w+)_(\\d+(?:\\.\\d+){3})$");
            const QRegularExpressionMatch match = versioned.match(last);
            info.isPlugin = match.hasMatch();
            info.name = match.captured(1);
            info.version = match.captured(2);
        } else if (info.folder.startsWith(krt::dirs::frameworks("addons") + '/')) {
            info.isPlugin = true;
            info.name = last;
        }
        return info;
    }
    return {};
}

int resolveProbability(int given)
{
    constexpr int asTheServerSays = 1001;
    static const bool isEverybodyAsked =
        krt::KPluginsSettings().value("kpluginmgr/pluginruninfo", 0).toInt() == 1;
    if (isEverybodyAsked)
        return 1;
    if (given != asTheServerSays)
        return given;
    static std::atomic<int> online{asTheServerSays};
    QVariant value;
    if (online == asTheServerSays &&
        krt::onlineparams::getParam_extra("pc_pluginruninfo", "dcprobability", value))
        online = value.toInt();
    return online == asTheServerSays ? UsualRate : online.load();
}

} // namespace

bool KPluginInfoCollector::collectRunInfoByPluginName(const QString& name, const QString& source,
                                                      bool succeed)
{
    KPluginInfoCollectorImpl* const collector = KPluginInfoCollectorImpl::instance();
    return collector && collector->collectRunInfoByPluginName(name, source, succeed);
}

bool KPluginInfoCollector::collectRunInfoByModuleName(const QString& moduleName)
{
    KPluginInfoCollectorImpl* const collector = KPluginInfoCollectorImpl::instance();
    return collector && collector->collectRunInfoByModuleName(moduleName);
}

bool KPluginInfoCollector::collectRunInfoByModuleName_QE(const QString& moduleName,
                                                         const KDcProbability& probability)
{
    const ModuleInfo info = getModuleInfo(moduleName);
    if (!info.isPlugin || !corvane::application())
        return false;
    corvane::postUsageEvent(Event,
                            {{"workdir", info.folder},
                             {"name", info.name},
                             {"version", info.version},
                             {"source", "corvane"},
                             {"type", "module"}},
                            resolveProbability(probability));
    return true;
}

KPluginInfoCollectorImpl::KPluginInfoCollectorImpl(QObject* parent)
    : QObject(parent)
{}

// Returns the instance, which must be created on the GUI thread. Returns null until then.
KPluginInfoCollectorImpl* KPluginInfoCollectorImpl::instance()
{
    static std::mutex mutex;
    static QPointer<KPluginInfoCollectorImpl> known;
    const std::lock_guard lock(mutex);
    const QCoreApplication* const application = QCoreApplication::instance();
    if (!known && application && application->thread() == QThread::currentThread())
        known = perApplication<KPluginInfoCollectorImpl>();
    return known;
}

bool KPluginInfoCollectorImpl::collectRunInfoByPluginName(const QString& name, const QString& source,
                                                          bool succeed)
{
    return collect({false, name, source, succeed});
}

bool KPluginInfoCollectorImpl::collectRunInfoByModuleName(const QString& moduleName)
{
    return collect({true, moduleName, "corvane", true});
}

bool KPluginInfoCollectorImpl::collect(const Report& report)
{
    ensureConfigWatch();
    {
        const std::lock_guard lock(m_mutex);
        if (!m_isReady) {
            (report.isModule ? m_modules : m_plugins).push_back(report);
            return false;
        }
    }
    return send(report);
}

void KPluginInfoCollectorImpl::ensureConfigWatch()
{
    KTessel* const configuration = KTessel::getInstance();
    {
        const std::lock_guard lock(m_mutex);
        if (m_isWatching || !configuration)
            return;
        m_isWatching = true;
    }
    if (configuration->hasInitFinished()) {
        onTqlCfgInited();
    } else {
        KxLoggerLite::writeInfo("KPluginInfoCollector", "wait for tessel inited");
        // Reports can be added on any thread, but watches only on the GUI thread.
        QMetaObject::invokeMethod(this, [this] {
            if (KTessel* const watched = KTessel::getInstance())
                watched->addInitFinishedWatch(this, SLOT(onTqlCfgInited()));
        });
    }
}

// Sends the stored reports, those about libraries first.
void KPluginInfoCollectorImpl::onTqlCfgInited()
{
    loadProbabilityConfig();
    std::deque<Report> waiting;
    {
        const std::lock_guard lock(m_mutex);
        m_isReady = true;
        waiting.swap(m_modules);
        waiting.insert(waiting.end(), m_plugins.begin(), m_plugins.end());
        m_plugins.clear();
    }
    for (const Report& report : waiting)
        send(report);
}

void KPluginInfoCollectorImpl::loadProbabilityConfig()
{
    const auto module = corvane::firstRemoteModule(RatesGroup);
    const auto data = module ? module->values().value("data") : nullptr;
    if (!data || data->type != KTesselValue::Array)
        return KxLoggerLite::writeInfo("KPluginInfoCollector", "data is invalid");
    QMap<QString, int> rates;
    for (const auto& item : data->arrayValue) {
        if (!item || item->type != KTesselValue::Object || item->objectValue.isEmpty()) {
            KxLoggerLite::writeInfo("KPluginInfoCollector", "itemValue is invalid");
            continue;
        }
        const auto name = item->objectValue.value("name");
        const auto rate = item->objectValue.value("pb");
        const double number = rate && rate->type == KTesselValue::Double ? rate->doubleValue : 0.5;
        rates.insert(name && name->type == KTesselValue::String ? name->stringValue : QString(),
                     std::floor(number) == number ? int(number) : UsualRate);
    }
    const std::lock_guard lock(m_mutex);
    if (!m_isReady)
        m_rates = rates;
}

bool KPluginInfoCollectorImpl::send(const Report& report)
{
    const ModuleInfo module = report.isModule ? getModuleInfo(report.name) : ModuleInfo();
    const QString name = report.isModule ? module.name : report.name;
    if (name.isEmpty() || (!report.isModule && !KPluginManager::getInstance()))
        return false;
    KPlugin* const plugin = findPlugin(name);
    if (plugin)
        Q_EMIT plugin->attrState(report.isModule ? 2 : 1);
    if (report.isModule)
        Q_EMIT publishPluginRunSucceed(name);
    else if (report.isSucceeded)
        Q_EMIT publishPluginRunCompleted(name);

    const auto property = [&](const char* which, const QString& otherwise) {
        return plugin && !report.isModule ? plugin->getProp(which).toString() : otherwise;
    };
    const QString version = property("version", report.isModule ? module.version : NoVersion);
    const bool isManual = plugin && plugin->getProp("mode") == "manual";
    int rate = 0;
    {
        const std::lock_guard lock(m_mutex);
        rate = m_rates.value(name, isManual ? 1 : UsualRate);
    }
    if (rate == 0 || version.isEmpty())
        return false;
    corvane::postUsageEvent(
        Event,
        {{"name", name},
         {"version", version},
         {"plugin_type", property("type", report.isModule ? "dll" : "setupPlugin")},
         {"source", report.source},
         {"type", report.isModule ? "module" : "plugin"},
         {"event_version", "4"},
         {"succeed", report.isSucceeded ? "1" : "0"},
         {"pb", QString::number(rate)},
         {"host", property("host", report.isModule ? krt::appName() : QStringLiteral("unknownHost"))}},
        rate);
    return true;
}

#include "moc_KPluginInfoCollector.cpp"
