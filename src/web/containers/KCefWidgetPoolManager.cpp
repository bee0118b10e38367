#include "web/containers/KCefWidgetPoolManager.h"

#include "core/AddOnFunction.h"
#include "core/KLibraries.h"
#include "core/UsageEvents.h"
#include "platform/krt/krt.h"
#include "plugins/instance/KPlugin.h"
#include "plugins/manager/KPluginLoader.h"
#include "plugins/manager/PluginFiles.h"
#include "plugins/manager/kpluginconfig.h"
#include "runtime/KxLoggerLite.h"

#include <QCoreApplication>
#include <QDir>
#include <QLibrary>

namespace {

constexpr char AddOn[] = "kcefwidgetpool";

KCefWidgetPoolManager* manager = nullptr;
bool isQuitting = false;

constexpr char LogTag[] = "KCefWidgetPoolManager";

KPlugin* poolPlugin()
{
    KPlugin* const plugin = findPlugin(AddOn);
    if (!plugin)
        KxLoggerLite::writeInfo(LogTag, QString("no plugin:[%1] configured").arg(AddOn));
    return plugin;
}

// Checks for a newer version of the add-on, which will be used after a restart.
void refreshPlugin()
{
    if (KPlugin* const plugin = poolPlugin())
        plugin->load(KPlugin::Option_Default, KPlugin::Load_Manual);
}

} // namespace

KCefWidgetPoolManager* KCefWidgetPoolManager::getInstance()
{
    if (!manager && !isQuitting && qApp) {
        manager = new KCefWidgetPoolManager;
        connect(qApp, &QCoreApplication::aboutToQuit, manager, &KCefWidgetPoolManager::onAppAboutToQuit);
        manager->tryInit();
    }
    return manager;
}

KCefWidgetPoolManager::KCefWidgetPoolManager() = default;
KCefWidgetPoolManager::~KCefWidgetPoolManager() = default;

QVariantMap KCefWidgetPoolManager::gainWidget(const KCefCacheWebviewParams& parameters,
                                              const QVariantMap& more)
{
    QVariantMap widget;
    if (m_gainWidget)
        m_gainWidget(parameters, more, &widget);
    return widget;
}

void KCefWidgetPoolManager::giveBackWidget(const QVariantMap& widget)
{
    if (m_giveBackWidget)
        m_giveBackWidget(widget);
}

void KCefWidgetPoolManager::giveUpWidget(const QVariantMap& widget)
{
    if (m_giveUpWidget)
        m_giveUpWidget(widget);
}

bool KCefWidgetPoolManager::tryInit()
{
    if (m_library)
        return true;
    const QString folder = kpluginconfig::getPluginPath(AddOn, QString());
    if (folder.isEmpty() || !QDir(folder).exists()) {
        // If the add-on is loaded and its folder still isn't found, loading it again doesn't help.
        const KPlugin* const plugin = poolPlugin();
        if (!plugin || plugin->state() == KPlugin::Loaded)
            return false;
        auto* const loader = new KPluginLoader(this, AddOn, AddOn);
        connect(loader, &KPluginLoader::pluginLoadFailed, this, &KCefWidgetPoolManager::onPluginLoadFailed,
                Qt::QueuedConnection);
        connect(loader, &KPluginLoader::pluginLoadSuccess, this,
                &KCefWidgetPoolManager::onPluginLoadSuccessed, Qt::QueuedConnection);
        loader->load(KPluginLoader::IgnoreFlowControl);
        return false;
    }
    QString description;
    QString code;
    const bool isLoaded = loadLib(folder, description, code);
    if (!isLoaded) {
        KxLoggerLite::writeInfo(LogTag, QString("load dll failed %1, %2").arg(code, description));
        report("cefwidgetpool_load", "KCefWidgetPoolManager::tryInit", code, description,
               QString("error_code %1, error_desc %2").arg(code, description));
    }
    refreshPlugin();
    return isLoaded;
}

bool KCefWidgetPoolManager::loadLib(const QString& folder, QString& errorDescription, QString& errorCode)
{
    const QString path = QDir(folder).absoluteFilePath(krt::getLibFileName(AddOn));
    if (!QFileInfo(path).isFile()) {
        errorDescription = "path not exist " + path;
        return false;
    }
    m_library = KLibraries::holdFile(path, &errorDescription);
    if (!m_library) {
        errorCode = QString::number(errno);
        errorDescription += path;
        return false;
    }
    m_gainWidget = corvane::functionOf<decltype(m_gainWidget)>(m_library, "GainWidget");
    m_giveBackWidget = corvane::functionOf<decltype(m_giveBackWidget)>(m_library, "GiveBackWidget");
    m_giveUpWidget = corvane::functionOf<decltype(m_giveUpWidget)>(m_library, "GiveUpWidget");
    return true;
}

void KCefWidgetPoolManager::report(const QString& event, const char* function, const QString& code,
                                   const QString& description, const QString& message)
{
    corvane::postUsageEvent(
        event, {{"result", "fail"}, {"error_code", code}, {"error_desc", description}, {"type", AddOn}});
    postSreMonitor({"cefwidgetpool", function, message});
}

void KCefWidgetPoolManager::onPluginLoadSuccessed()
{
    tryInit();
    KxLoggerLite::writeInfo(LogTag, QString("downloadRelatedVekPlugin:[%1] successed").arg(AddOn));
    if (auto* const loader = qobject_cast<KPluginLoader*>(sender()))
        loader->deleteLater();
}

void KCefWidgetPoolManager::onPluginLoadFailed()
{
    KxLoggerLite::writeInfo(LogTag, QString("downloadRelatedVekPlugin:[%1] failed").arg(AddOn));
    if (auto* const loader = qobject_cast<KPluginLoader*>(sender()))
        loader->deleteLater();
    report("cefwidgetpool_downloadload", "KCefWidgetPoolManager::onPluginLoadFailed", QString(), QString(),
           QString("%1 download failed").arg(AddOn));
}

void KCefWidgetPoolManager::onAppAboutToQuit()
{
    isQuitting = true;
    manager = nullptr;
    deleteLater();
}

void KCefWidgetPoolManager::postSreMonitor(const SreRecord& record)
{
    corvane::postSreMonitor(record);
}

#include "moc_KCefWidgetPoolManager.cpp"
