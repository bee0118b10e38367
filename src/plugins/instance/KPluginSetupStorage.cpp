#include "plugins/instance/KPluginSetupStorage.h"

#include "plugins/instance/PluginFolders.h"

#include <QDir>

KPluginSetupStorage::KPluginSetupStorage(const Attribute& attribute, bool isSetup, bool isOnline)
    : KPluginPoolStorage(attribute, isSetup, isOnline)
    , m_setupPath(versionStoragePath(attribute.name, QString(), true))
    , m_setupResourcePath(installedResourcePath(attribute.name))
{}

bool KPluginSetupStorage::isValid()
{
    return !m_setupPath.isEmpty() && QDir(m_setupPath).exists();
}
