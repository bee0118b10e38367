/*
 * Finds the library of the add-on, holds it once loaded and runs its start function. load() takes
 * the path from the plug-in manager if that already knows it, else from the plug-in configuration;
 * a manager that is still loading reports later through onloadFinished(). Both ways end in
 * setFolder(). dllPath() calls load(true) itself, so callers needn't load first.
 */
#include "apps/store/KLumioJsServiceLoader.h"

#include "core/AddOnFunction.h"
#include "core/KLibraries.h"
#include "platform/krt/krt.h"
#include "platform/krt/pluginconfig.h"
#include "plugins/instance/KPlugin.h"
#include "plugins/manager/KPluginManager.h"
#include "plugins/manager/PluginFiles.h"

#include <QLibrary>

// Never deleted, because it can be used until the process ends.
KLumioJsServiceLoader& KLumioJsServiceLoader::instance()
{
    static auto* const loader = new KLumioJsServiceLoader;
    return *loader;
}

KLumioJsServiceLoader::KLumioJsServiceLoader()
    : m_pluginName("klumiojscore")
{}

bool KLumioJsServiceLoader::canLoad() const
{
    return QStringList{"vek", "plix", "vorn"}.contains(krt::appName(), Qt::CaseInsensitive);
}

bool KLumioJsServiceLoader::load(bool pathOnly)
{
    if (!canLoad())
        return false;
    if (m_library)
        return true;
    if (m_libraryPath.isEmpty())
        update();
    // update() can return without a path, for example while the manager is still loading, so the
    // configured folder is the second choice.
    if (m_libraryPath.isEmpty())
        setFolder(krt::pluginconfig::getPluginPath(m_pluginName));
    if (!pathOnly)
        m_library = KLibraries::holdFile(m_libraryPath);
    return isLoaded();
}

QString KLumioJsServiceLoader::dllPath()
{
    if (m_libraryPath.isEmpty())
        load(true);
    return m_libraryPath;
}

void KLumioJsServiceLoader::setFolder(const QString& folder)
{
    // The first folder found wins: later signals can't change the path of a library that may
    // already be held.
    if (m_libraryPath.isEmpty() && !folder.isEmpty())
        m_libraryPath = folder + '/' + krt::getLibFileName(m_pluginName);
}

void KLumioJsServiceLoader::loadLumioJsapiService()
{
    const QString program = krt::appName();
    if (m_loadedApps.contains(program) || !load(false))
        return;
    if (const auto begin = corvane::functionOf<decltype(&loadJsapiService)>(m_library, "loadJsapiService")) {
        // Noted before begin() runs, so a nested call doesn't start it twice. Without the export
        // nothing is noted, and the next call tries again.
        m_loadedApps << program;
        begin();
    }
}

void KLumioJsServiceLoader::update()
{
    const KPluginManager* const plugins = KPluginManager::getInstance();
    if (plugins && plugins->isLoadFinished())
        onloadFinished();
    else if (plugins)
        connect(plugins, &KPluginManager::loadFinished, this, &KLumioJsServiceLoader::onloadFinished,
                Qt::UniqueConnection);
}

void KLumioJsServiceLoader::onloadFinished()
{
    KPlugin* const plugin = findPlugin(m_pluginName);
    if (!plugin)
        return;
    // load() can lead here again while the path is empty, and UniqueConnection keeps the slot from
    // being connected twice.
    connect(plugin, &KPlugin::loadSuccess, this, &KLumioJsServiceLoader::onTargetPluginLoadSuccess,
            Qt::UniqueConnection);
    if (plugin->state() == KPlugin::Loaded ||
        plugin->load(KPlugin::Option_OnlyLocal, KPlugin::Load_Manual) == KPlugin::Loaded)
        onTargetPluginLoadSuccess();
}

void KLumioJsServiceLoader::onTargetPluginLoadSuccess()
{
    if (const KPlugin* const plugin = findPlugin(m_pluginName))
        setFolder(plugin->localPath());
}

#include "moc_KLumioJsServiceLoader.cpp"
