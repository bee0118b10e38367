#include "plugins/instance/KPluginStorageFinder.h"

#include "plugins/instance/PluginFolders.h"

KPluginStorageFinder::KPluginStorageFinder(const QString& name, const QString& version)
    : m_name(name)
    , m_version(version)
{}

QStringList KPluginStorageFinder::find() const
{
    QStringList versions = downloadedVersions(m_name);
    versions.removeAll(m_version);
    return versions;
}

void KPluginStorageFinder::run()
{
    Q_EMIT availableVersions(find());
}

#include "moc_KPluginStorageFinder.cpp"
