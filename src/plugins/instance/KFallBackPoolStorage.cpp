#include "plugins/instance/KFallBackPoolStorage.h"

#include "plugins/instance/AttributeFile.h"
#include "plugins/instance/KPluginDistInfo.h"
#include "plugins/instance/PluginFolders.h"

#include <QDir>

KFallBackPoolStorage::KFallBackPoolStorage(const Attribute& attribute, bool isSetup, bool isOnline)
    : KPluginPoolStorage(attribute, isSetup, isOnline)
    , m_fallbackPath(
          findFallbackVersionPath(attribute.name, attribute.fallback_version.split(';', Qt::SkipEmptyParts)))
{}

bool KFallBackPoolStorage::isValid()
{
    return !m_fallbackPath.isEmpty() && QDir(m_fallbackPath).exists();
}

Attribute KFallBackPoolStorage::localAttribute() const
{
    Attribute record;
    readAttrPlgFile(m_fallbackPath, record);
    return record;
}

QString findFallbackVersionPath(const QString& name, const QStringList& versions,
                                const KPluginDistInfo* program)
{
    for (const QString& version : versions) {
        const QString folder = versionStoragePath(name, version, false);
        Attribute record;
        if (!folder.isEmpty() && readAttrPlgFile(folder, record) && record.abandon.isEmpty() &&
            KPluginDistInfo::isAttributeUsable(record, !program, program) && isUntouchedCopy(folder, record))
            return folder;
    }
    return QString();
}
