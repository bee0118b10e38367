#include "plugins/instance/KPluginStorageChecker.h"

#include "plugins/instance/AttributeFile.h"
#include "runtime/KxLoggerLite.h"

#include <QDateTime>
#include <QFile>
#include <QMetaEnum>

KPluginStorageChecker::KPluginStorageChecker(const QString& name, const QString& version, const QString& path)
    : m_name(name)
    , m_version(version)
    , m_path(path)
{}

KPluginStorageChecker::Result KPluginStorageChecker::compare()
{
    if (!QFile::exists(m_path))
        return STORAGE_CHECK_DIR_NOT_EXISTS;
    if (!readAttrPlgFile(m_path, m_localAttr))
        return STORAGE_CHECK_GET_ATTR_FAILED;
    if (m_localAttr.name != m_name)
        return STORAGE_CHECK_NAME_MISMATCH;
    if (m_localAttr.version != m_version)
        return STORAGE_CHECK_VERSION_MISMATCH;
    if (!installationTime(m_localAttr).isValid())
        return STORAGE_CHECK_TIME_INVALID;
    return checkAttrTime(m_path, m_localAttr, checkedFiles(m_localAttr)) ? STORAGE_CHECK_NONE
                                                                         : STORAGE_CHECK_MODIFIED;
}

KPluginStorageChecker::Result KPluginStorageChecker::check()
{
    const Result result = compare();
    if (result != STORAGE_CHECK_NONE) {
        const QString name = QMetaEnum::fromType<Result>().valueToKey(result);
        KxLoggerLite::writeInfo(
            "kpluginmgr",
            QString("KPluginStorageChecker::run check failed: %1, %2, %3").arg(m_version, m_path, name));
    }
    return result;
}

void KPluginStorageChecker::run()
{
    const Result result = check();
    Q_EMIT checkResult(m_version, result == STORAGE_CHECK_NONE, result);
}

#include "moc_KPluginStorageChecker.cpp"
