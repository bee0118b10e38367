/*
 * Finds, downloads and loads the library of one add-on, whose name a subclass sets with
 * setPluginName(). tryInit() drives this: without a folder it starts fetch(), whose queued success
 * signal leads back to tryInit(); with a folder it calls the subclass's loadLib(), which uses
 * loadFile() and then resolve(). m_loader marks a running download and m_isHopeless a library that
 * couldn't be loaded; either makes tryInit() return false at once. finishLoadPlugin tells watchers
 * that a download has ended.
 */
#include "apps/store/KLumioResSDKBase.h"

#include "core/KLibraries.h"
#include "platform/krt/krt.h"
#include "plugins/instance/KPlugin.h"
#include "plugins/manager/KPluginLoader.h"
#include "plugins/manager/PluginFiles.h"
#include "plugins/manager/kpluginconfig.h"
#include "runtime/KxLoggerLite.h"
#include "services/telemetry/KDcInfoC.h"
#include "services/telemetry/ReliabilityMonitor.h"
#include "web/bridge/dispatch/KxWebViewJSContext.h"

#include <QFileInfo>
#include <QLibrary>

#include <cerrno>

namespace {

constexpr char LogTag[] = "KLumioResBaseLib";

void post(const QString& event, const QMap<QString, QString>& values)
{
    if (KDcInfoC* const collection = KDcInfoC::instance())
        collection->postGeneralEvent(event, values);
}

KPlugin* pluginOf(const QString& name)
{
    KPlugin* const plugin = findPlugin(name);
    if (!plugin)
        KxLoggerLite::writeInfo(LogTag, QString("no plugin:[%1] configred").arg(name));
    return plugin;
}

} // namespace

KLumioResSDKBase::KLumioResSDKBase() = default;

KLumioResSDKBase::~KLumioResSDKBase() = default;

QString KLumioResSDKBase::folder() const
{
    // The configured folder goes first if it exists on disk. The downloaded one serves otherwise
    // and is empty until a download has succeeded, which tells tryInit() to fetch.
    const QString configured = kpluginconfig::getPluginPath(m_pluginName, {});
    return QFileInfo::exists(configured) ? configured : m_fetchedFolder;
}

bool KLumioResSDKBase::tryInit()
{
    if (m_library)
        return true;
    if (m_pluginName.isEmpty() || m_loader || m_isHopeless)
        return false;
    if (folder().isEmpty()) {
        fetch();
        return false;
    }
    QString description;
    QString code;
    const bool isLoaded = loadLib(description, code);
    if (!isLoaded) {
        // Set before bringUpToDate(), which reads it to decide whether to wait for a newer
        // version.
        m_isHopeless = true;
        reportLoad(description, code);
    }
    bringUpToDate();
    return isLoaded;
}

void KLumioResSDKBase::reportLoad(const QString& description, const QString& code)
{
    post("lumiocore_load",
         {{"result", "fail"}, {"error_code", code}, {"error_desc", description}, {"type", m_pluginName}});
    KxLoggerLite::writeInfo(LogTag, QString("load dll failed %1, %2").arg(code, description));
    corvane::postSreMonitor({"resapply", "KLumioResSDKBase::tryInit",
                             QString("error_code %1, error_desc %2").arg(code, description)});
}

// Downloads a newer version, because the current one can't be loaded.
void KLumioResSDKBase::bringUpToDate()
{
    KPlugin* const plugin = pluginOf(m_pluginName);
    if (!plugin)
        return;
    // Connected before load(), so that a success signalled during that call isn't missed. It only
    // lifts the block; the next tryInit() does the loading.
    if (m_isHopeless)
        connect(plugin, &KPlugin::loadSuccess, this, [this] { m_isHopeless = false; });
    plugin->load(KPlugin::Option_Default, KPlugin::Load_Manual);
}

void KLumioResSDKBase::fetch()
{
    const KPlugin* const plugin = pluginOf(m_pluginName);
    if (!plugin)
        return;
    m_loader = new KPluginLoader(this, m_pluginName, m_pluginName);
    m_loader->setProperty("pluginPath", kpluginconfig::getPluginPath(m_pluginName, {}));
    m_loader->setProperty("localPath", plugin->localPath());
    // Queued, because the slots dispose of the loader and can load the library, which has to wait
    // until the loader has finished sending its signal.
    connect(m_loader, &KPluginLoader::pluginLoadFailed, this, &KLumioResSDKBase::onPluginLoadFailed,
            Qt::QueuedConnection);
    connect(m_loader, &KPluginLoader::pluginLoadCancel, this, &KLumioResSDKBase::onPluginLoadFailed,
            Qt::QueuedConnection);
    connect(m_loader, &KPluginLoader::pluginLoadSuccess, this, &KLumioResSDKBase::onPluginLoadSuccessed,
            Qt::QueuedConnection);
    m_loader->load(KPluginLoader::IgnoreFlowControl);
}

void KLumioResSDKBase::endFetch()
{
    if (m_loader)
        m_loader->deleteLater();
    m_loader = nullptr;
}

void KLumioResSDKBase::onPluginLoadFailed()
{
    // Read before endFetch(), which clears m_loader. These are the paths as they were when the
    // download began.
    const QString pluginPath = m_loader ? m_loader->property("pluginPath").toString() : QString();
    const QString localPath = m_loader ? m_loader->property("localPath").toString() : QString();
    // Clearing m_loader lets the next tryInit() start another download.
    endFetch();
    KxLoggerLite::writeInfo(LogTag, QString("downloadRelatedVekPlugin:[%1] failed").arg(m_pluginName));
    post("lumiocore_downloadload", {{"result", "fail"},
                                    {"error_code", QString()},
                                    {"error_desc", QString()},
                                    {"type", m_pluginName},
                                    {"plugin_path", pluginPath},
                                    {"local_path", localPath}});
    corvane::postSreMonitor({"resapply", "KLumioResSDKBase::onPluginLoadFailed",
                             QString("%1 download failed, localPath is %2, pluginPath is %3")
                                 .arg(m_pluginName, localPath, pluginPath)});
    Q_EMIT finishLoadPlugin(false);
}

void KLumioResSDKBase::onPluginLoadSuccessed()
{
    m_fetchedFolder = m_loader ? m_loader->pluginDirPath() : QString();
    endFetch();
    // If even a finished download gives no folder, the block stops tryInit() below from fetching
    // again and again. Otherwise this lifts the block of an earlier failure.
    m_isHopeless = folder().isEmpty();
    KxLoggerLite::writeInfo(LogTag, QString("downloadRelatedVekPlugin:[%1] successed").arg(m_pluginName));
    // Comes before the signal, so that watchers find the functions resolved if loading worked.
    tryInit();
    Q_EMIT finishLoadPlugin(true);
}

void KLumioResSDKBase::addLoadLibFinishedWatch(QObject* receiver, const QString& method,
                                               const KxWebViewJSContext& context)
{
    if (!receiver)
        return;
    // The queued call below copies the context by its meta type, which must be registered first.
    KxWebViewJSContext::registerMetaType();
    // `method` runs after each download, whether it succeeded or failed, as the signal's flag is
    // dropped. The connection ends with `receiver`.
    connect(this, &KLumioResSDKBase::finishLoadPlugin, receiver, [=] {
        QMetaObject::invokeMethod(receiver, method.toUtf8(), Qt::QueuedConnection,
                                  Q_ARG(KxWebViewJSContext, context));
    });
}

bool KLumioResSDKBase::loadFile(const QString& missingPattern, QString& description, QString& code)
{
    const QString path = folder() + '/' + krt::getLibFileName(m_pluginName);
    if (!QFileInfo(path).isFile()) {
        description = missingPattern.arg(path);
        return false;
    }
    // Cleared so that the code reported below can't come from an earlier, unrelated call.
    errno = 0;
    QString error;
    m_library = KLibraries::holdFile(path, &error);
    if (!m_library) {
        code = QString::number(errno);
        description = error + path;
    }
    return isReady();
}

QFunctionPointer KLumioResSDKBase::resolve(const char* name) const
{
    // Needs a loaded library, so loadLib() may call it only after loadFile() has returned true.
    return m_library->resolve(name);
}

#include "moc_KLumioResSDKBase.cpp"
