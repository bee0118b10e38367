#include "plugins/manager/PluginFiles.h"

#include "platform/krt/krt.h"
#include "platform/krt/pluginconfig.h"
#include "plugins/instance/PluginFolders.h"
#include "plugins/manager/KPluginManager.h"
#include "plugins/manager/kpluginconfig.h"

#include <QDir>
#include <QFile>
#include <QJsonDocument>

namespace {

// Returns whether the plug-in lists have been read or couldn't be.
bool isPluginManagerReady()
{
    const KPluginManager* const manager = KPluginManager::getInstance();
    return manager && (manager->loaded() || manager->isLoadFinished());
}

} // namespace

KPlugin* findPlugin(const QString& name)
{
    const KPluginManager* const manager = KPluginManager::getInstance();
    return manager ? manager->getPlugin(name) : nullptr;
}

bool canFindPlugin(const KPluginManager& manager, const QString& name)
{
    return manager.isLoadFinished() || (manager.loaded() && manager.getPlugin(name));
}

PluginFiles::PluginFiles(const QString& name, const QString& library)
    : m_name(name)
    , m_library(library)
{}

void PluginFiles::setFolder(const QString& folder)
{
    m_folder = folder;
    // The name can also be a complete file name.
    const QString named = folder + '/' + m_library;
    m_libraryPath = !m_library.isEmpty() && QFileInfo(named).isFile()
                        ? named
                        : folder + '/' + krt::getLibFileName(m_library.isEmpty() ? m_name : m_library);
}

PluginFiles::Place PluginFiles::setLibrary(const QString& library)
{
    m_library = library;
    QString folder;
    if (kpluginconfig::hasPlugin(m_name, folder, QString())) {
        setFolder(folder);
        return Configured;
    }
    m_folder = krt::pluginconfig::getPluginPath(m_name);
    m_libraryPath = installedLibrary(m_name, m_library);
    return m_libraryPath.isEmpty() ? Nowhere : Installed;
}

bool PluginFiles::isPluginWithNoDll() const
{
    QFile file(m_folder + "/runinfo.json");
    return !m_folder.isEmpty() && file.open(QFile::ReadOnly) &&
           QJsonDocument::fromJson(file.readAll())["withnodll"].toBool();
}

bool PluginFiles::isInstalled()
{
    if (m_libraryPath.isEmpty()) {
        m_folder = krt::pluginconfig::getPluginPath(m_name);
        m_libraryPath = installedLibrary(m_name, m_library);
    }
    return !(isPluginWithNoDll() ? m_folder : m_libraryPath).isEmpty();
}

bool PluginFiles::findListed(uint callSource)
{
    const KPluginManager* const manager = KPluginManager::getInstance();
    KPlugin* const plugin = manager && manager->loaded() ? manager->getPlugin(m_name) : nullptr;
    if (!plugin)
        return false;
    if (plugin->state() != KPlugin::Loaded) {
        plugin->setLoadScene(callSource, KPlugin::CustomAcceptControl);
        if (plugin->load(KPlugin::Option_OnlyLocal, KPlugin::Load_Auto) != KPlugin::Loaded)
            return false;
    }
    m_folder = plugin->localPath();
    return true;
}

PluginFiles::Place PluginFiles::findUsable(uint callSource)
{
    if (!m_libraryPath.isEmpty())
        return Known;
    const Place place = findFolder(callSource);
    if (place == Listed || place == Configured) {
        setFolder(m_folder);
        return place;
    }
    return isInstalled() ? Installed : Nowhere;
}

PluginFiles::Place PluginFiles::findFolder(uint callSource)
{
    return findListed(callSource) ? Listed : findAvailable();
}

PluginFiles::Place PluginFiles::findAvailable()
{
    QString folder;
    if (kpluginconfig::hasPlugin(m_name, folder, QString())) {
        m_folder = folder;
        return Configured;
    }
    m_folder = krt::pluginconfig::getPluginPath(m_name);
    return m_folder.isEmpty() ? Nowhere : Installed;
}

PluginFiles::Place PluginFiles::findConfigured()
{
    if (!m_libraryPath.isEmpty())
        return Known;
    if (isPluginManagerReady() && findPlugin(m_name))
        return Listed;
    if (kpluginconfig::isPluginConfiged(m_name, QString()))
        return Configured;
    return isInstalled() ? Installed : Nowhere;
}

bool PluginFiles::isDependencyConfigured(const QString& name, QMap<QString, QString>& folders)
{
    QString& folder = folders[name];
    if ((!folder.isEmpty() && QDir(folder).exists()) || (isPluginManagerReady() && findPlugin(name)) ||
        kpluginconfig::isPluginConfiged(name, QString()))
        return true;
    folder = krt::pluginconfig::getPluginPath(name);
    return !folder.isEmpty();
}
