#include "web/containers/KxCefPluginState.h"

#include "platform/PerApplication.h"
#include "platform/krt/dirs.h"
#include "plugins/instance/KPlugin.h"
#include "plugins/manager/KPluginManager.h"
#include "plugins/manager/KPluginMonitor.h"
#include "runtime/KxLoggerLite.h"
#include "web/containers/WebViewLibrary.h"

#include <QFileInfo>
#include <QTimer>

#include <algorithm>

namespace {

constexpr char LogTag[] = "kcefpluginstate";

bool isFile(const QString& path)
{
    return QFileInfo(path).isFile();
}

bool isRuntimeFileThere(int kind)
{
    return isFile(kcef::getCefRuntimeFilePath(kind));
}

// Returns whether the plug-in manager has loaded all its lists.
bool isManagerFinished()
{
    const KPluginManager* const manager = KPluginManager::getInstance();
    return !manager || manager->isForbidden() || manager->isLoadFinished();
}

} // namespace

KxCefPluginStateMonitor* KxCefPluginStateMonitor::instance()
{
    return perApplication<KxCefPluginStateMonitor>();
}

KxCefPluginStateMonitor::KxCefPluginStateMonitor(QObject* parent)
    : QObject(parent)
{
    for (const int kind : kcef::cefPluginTypes()) {
        auto* const monitor = new KPluginMonitor(this, KPluginManager::getInstance(), kcef::addOnOf(kind));
        connect(monitor, &KPluginMonitor::loadFinished, this,
                [this, kind](bool ok) { Q_EMIT loaded(kind, ok); });
        connect(monitor, &KPluginMonitor::loadProgress, this,
                [this, kind](qint64 total, qint64 received) { Q_EMIT loadProgress(kind, total, received); });
        m_monitors[kind] = monitor;
        monitor->execute(true);
    }
}

KPlugin* KxCefPluginStateMonitor::getPlugin(int kind) const
{
    const KPluginMonitor* const monitor = m_monitors.value(kind);
    return monitor ? monitor->getPlugin() : nullptr;
}

KxCefPluginState::KxCefPluginState(QObject* parent, int timeoutSecond, bool isManual)
    : QObject(parent)
    , m_loadMode(isManual ? KPlugin::Load_Manual : KPlugin::Load_Auto)
{
    KxLoggerLite::writeInfo(
        LogTag,
        QString("KxCefPluginState timeoutSecond %1 isManual %2").arg(timeoutSecond).arg(int(isManual)));
    const bool isWaiting = timeoutSecond >= 1;
    KxCefPluginStateMonitor* const monitor = KxCefPluginStateMonitor::instance();
    for (const int kind : kcef::cefPluginTypes()) {
        Result result = look(kind);
        if (result == Pending && monitor->getPlugin(kind))
            result = fetch(kind);
        // If no list contains the add-on by now, it will never be available.
        if (result == Pending && !monitor->getPlugin(kind) && isWaiting && isManagerFinished()) {
            KxLoggerLite::writeInfo(LogTag, QString("KxCefPluginState plugin %1 load Fault").arg(kind));
            result = Broken;
        }
        m_results[kind] = result;
    }
    updateState();
    m_isEmitted = !isWaiting;
    if (!isWaiting)
        return;
    if (m_state != Loading) {
        QMetaObject::invokeMethod(this, &KxCefPluginState::finish, Qt::QueuedConnection);
        return;
    }
    connect(monitor, &KxCefPluginStateMonitor::loaded, this, &KxCefPluginState::onPluginLoadFinished);
    connect(monitor, &KxCefPluginStateMonitor::loadProgress, this, &KxCefPluginState::onPluginLoadProgress);
    KxLoggerLite::writeInfo(
        LogTag,
        QString("KxCefPluginState connect onPluginLoadFinished, timeoutSecond: %1").arg(timeoutSecond));
    QTimer::singleShot(timeoutSecond * 1000, this, [this] {
        if (m_isEmitted)
            return;
        m_state = TimedOut;
        finish();
    });
}

// Checks whether the add-on is available on this machine.
KxCefPluginState::Result KxCefPluginState::look(int kind)
{
    KPlugin* const plugin = KxCefPluginStateMonitor::instance()->getPlugin(kind);
    if (!plugin) {
        KxLoggerLite::writeInfo(
            LogTag,
            QString("plugin %1 object is null, path %2").arg(kind).arg(kcef::getCefRuntimeFilePath(kind)));
        return isRuntimeFileThere(kind) ? Usable : Pending;
    }
    KPlugin::State state = plugin->state();
    KxLoggerLite::writeInfo(LogTag, QString("KxCefPluginState plugin %1 state %2").arg(kind).arg(int(state)));
    if (state == KPlugin::Uninit || state == KPlugin::Initialized)
        state = plugin->load(KPlugin::Option_OnlyLocal, m_loadMode);
    if (state == KPlugin::Loaded) {
        const QString folder = plugin->localPath();
        KxLoggerLite::writeInfo(
            LogTag, QString("plugin %1 state to loaded, plugin path is %2").arg(kind).arg(folder));
        const bool isThere = isFile(folder + '/' + QFileInfo(kcef::getCefRuntimeFilePath(kind)).fileName()) ||
                             kcef::isSetupFileExists(kind);
        return isThere ? Usable : Broken;
    }
    // The installed version can be used while a newer one is being downloaded.
    return state == KPlugin::Loading && isRuntimeFileThere(kind) ? Usable : Pending;
}

KxCefPluginState::Result KxCefPluginState::fetch(int kind)
{
    m_isFetched[kind] = true;
    KPlugin* const plugin = KxCefPluginStateMonitor::instance()->getPlugin(kind);
    const KPlugin::State state = plugin->load(KPlugin::Option_Default, m_loadMode);
    if (state == KPlugin::Loaded)
        return look(kind);
    return state == KPlugin::Loading ? Pending : Broken;
}

void KxCefPluginState::onPluginLoadFinished(int kind, bool ok)
{
    KxLoggerLite::writeInfo(LogTag, QString("onPluginLoadFinished %1 ok %2").arg(kind).arg(int(ok)));
    const bool isKnown = KxCefPluginStateMonitor::instance()->getPlugin(kind);
    if (!ok && !isKnown && !isManagerFinished()) {
        KxLoggerLite::writeInfo(LogTag,
                                "onPluginLoadFinished this false because monitor getPlugin return NULL");
        return;
    }
    Result result = ok ? Usable : Broken;
    // Until now the add-on has only been searched for on this machine.
    if (!ok && isKnown && !m_isFetched[kind])
        result = fetch(kind);
    m_results[kind] = result;
    updateState();
    if (m_state == Ready || m_state == Failed)
        finish();
}

void KxCefPluginState::onPluginLoadProgress(int kind, qint64 total, qint64 received)
{
    m_progress[kcef::addOnOf(kind)] = {total, received};
    qint64 totals = 0;
    qint64 parts = 0;
    for (const auto& [size, part] : qAsConst(m_progress)) {
        totals += size;
        parts += part;
    }
    Q_EMIT loadProgress(totals, parts);
}

void KxCefPluginState::updateState()
{
    if (m_state == TimedOut)
        return;
    m_state = Ready;
    for (auto result = m_results.cbegin(); result != m_results.cend(); ++result) {
        KxLoggerLite::writeInfo(
            LogTag, QString("updateState plugin %1 state is %2").arg(result.key()).arg(int(*result)));
        if (*result != Usable) {
            m_state = *result == Pending ? Loading : Failed;
            return;
        }
    }
}

void KxCefPluginState::finish()
{
    if (m_isEmitted)
        return;
    m_isEmitted = true;
    KxLoggerLite::writeInfo(LogTag, QString("cefPluginLoadFinished ok %1").arg(int(m_state == Ready)));
    Q_EMIT loaded(m_state == Ready);
}

bool KxCefPluginState::isRendererFileExists() const
{
    return isFile(krt::dirs::launchExePath()) && isFile(krt::dirs::frameworks("quillcefpluginhost"));
}

#include "moc_KxCefPluginState.cpp"
