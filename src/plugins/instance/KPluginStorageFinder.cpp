#include "plugins/instance/KPluginStorageFinder.h"

#include "plugins/instance/PluginFolders.h"

KPluginStorageFinder::KPluginStorageFinder(const QString& name, const QString& version)
    : m_name(name)
    , m_version(version)
{}

void KPluginStorageFinder::run()
{
    QStringList versions = downloadedVersions(m_name);
    versions.removeAll(m_version);
    Q_EMIT availableVersions(versions);
}

#include "moc_KPluginStorageFinder.cpp"
