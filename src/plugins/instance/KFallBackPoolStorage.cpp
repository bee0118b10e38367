#include "plugins/instance/KFallBackPoolStorage.h"

#include "plugins/instance/AttributeFile.h"
#include "plugins/instance/KPluginDistInfo.h"
#include "plugins/instance/KPluginVersion.h"
#include "plugins/instance/PluginFolders.h"

#include <QDir>

#include <algorithm>

KFallBackPoolStorage::KFallBackPoolStorage(const Attribute& attribute, bool isSetup, bool isOnline)
    : KPluginPoolStorage(attribute, isSetup, isOnline)
    , m_fallbackPath(
          findFallbackVersionPath(attribute.name, attribute.fallback_version.split(';', Qt::SkipEmptyParts)))
{}

KFallBackPoolStorage::KFallBackPoolStorage(const Attribute& attribute, const QString& folder)
    : KPluginPoolStorage(attribute, false, false)
    , m_fallbackPath(folder)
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

QString findNewestCopy(const QString& name, const KPluginDistInfo& program, const QString& listed)
{
    QStringList versions;
    for (const QString& version : downloadedVersions(name)) {
        if (listed.isEmpty() || KPluginVersion(version) < KPluginVersion(listed))
            versions << version;
    }
    std::sort(versions.begin(), versions.end(), [](const QString& first, const QString& second) {
        return KPluginVersion(second) < KPluginVersion(first);
    });
    return findFallbackVersionPath(name, versions, &program);
}
