#include "plugins/manager/PluginLibraries.h"

#include "core/KLibraries.h"
#include "platform/krt/krt.h"
#include "plugins/instance/KPlugin.h"
#include "plugins/manager/KPluginManager.h"
#include "plugins/manager/kpluginconfig.h"
#include "runtime/KxLoggerLite.h"

#include <QCoreApplication>
#include <QDir>
#include <QFileInfo>
#include <QThread>

namespace {

constexpr char LogTag[] = "klibraries";

// The file that a library's name stands for in a plug-in's folder. Other people can write there, too.
bool findLibrary(const QString& folder, const QString& name, QString& fullPath)
{
    for (const QString& file : {name, name + ".so", krt::getLibFileName(name)}) {
        const QString path = QDir(folder).absoluteFilePath(file);
        if (!QFileInfo(path).isFile())
            continue;
        if (KLibraries::isAllowed(path)) {
            fullPath = path;
            return true;
        }
        KxLoggerLite::writeInfo(LogTag, QString("plugin isn't the maker's: %1.").arg(path));
        return false;
    }
    KxLoggerLite::writeInfo(LogTag, QString("plugin has no library: %1.").arg(name));
    return false;
}

bool findConfigured(const QString& name, const QString& file, QString& fullPath)
{
    QString folder;
    if (!kpluginconfig::hasPlugin(name, folder, QString())) {
        KxLoggerLite::writeInfo(LogTag, QString("krt has no plugin: %1.").arg(name));
        return false;
    }
    return findLibrary(folder, file, fullPath);
}

KPlugin::State loadHere(KPlugin* plugin)
{
    plugin->setLoadScene(KPlugin::Call_Libraries, KPlugin::CustomAcceptControl);
    return plugin->load(KPlugin::Option_OnlyLocal, KPlugin::Load_Auto);
}

} // namespace

bool findPluginLibrary(const QString& name, const QString& fileName, QString& fullPath)
{
    if (name.isEmpty())
        return false;
    const QString file = fileName.isEmpty() ? name : QFileInfo(fileName).baseName();
    // Plug-ins belong to the manager's thread.
    const bool isOwnThread = qApp && QThread::currentThread() == qApp->thread();
    const KPluginManager* const manager = isOwnThread ? KPluginManager::getInstance() : nullptr;
    if (!manager || (!manager->loaded() && !manager->isSetupPlgLoadFinished()))
        return findConfigured(name, file, fullPath);

    KPlugin* const plugin = manager->getPlugin(name);
    if (!plugin) {
        KxLoggerLite::writeInfo(LogTag, QString("pluginMgr can not get plugin: %1.").arg(name));
        // The lists may only be those of the installation so far.
        return !manager->loaded() && findConfigured(name, file, fullPath);
    }
    const KPlugin::State state = loadHere(plugin);
    KxLoggerLite::writeInfo(LogTag, QString("plugin %1 Load_OnlyLocal State %2").arg(name).arg(int(state)));
    if (state == KPlugin::Loaded)
        return findLibrary(plugin->localPath(), file, fullPath);
    if (state == KPlugin::Loading && findConfigured(name, file, fullPath))
        return true;
    KxLoggerLite::writeInfo(LogTag, QString("plugin not loaded: %1.").arg(name));
    if (plugin->getProp("hasHistoryVersion").toBool())
        plugin->load(KPlugin::Option_Default, KPlugin::Load_Auto);
    return false;
}
