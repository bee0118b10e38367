#include "plugins/channel/KPluginChannelCleanCache.h"

#include "platform/krt/info.h"
#include "platform/krt/product.h"
#include "plugins/channel/CommonFields.h"
#include "plugins/channel/JsonReading.h"
#include "plugins/channel/KPluginChannelDataCache.h"
#include "plugins/channel/KPluginChannelReporter.h"
#include "plugins/channel/KPluginChannelSecondCache.h"

#include <QCoreApplication>
#include <QDateTime>
#include <QDir>
#include <QJsonArray>
#include <QRegularExpression>

#include <algorithm>

namespace {

const QRegularExpression& clientVersion()
{
    static const QRegularExpression version(R"(^[0-9]+(\.[0-9]+){3}$)");
    return version;
}

bool versionGreater(const QString& first, const QString& second)
{
    return krt::info::versionCompare(first, second) > 0;
}

bool isTargetCleanCacheProcess()
{
    const char* const target = krt::product::isQuillShelllessMode() ? "vek" : "vekoffice";
    return QCoreApplication::applicationName().compare(QLatin1String(target), Qt::CaseInsensitive) == 0;
}

} // namespace

KPluginChannelCleanCache::KPluginChannelCleanCache(const QString& cacheFolder,
                                                   const ChannelSettingsPointer& settings)
    : m_mainFolder(QFileInfo(cacheFolder).path())
    , m_clientVersion(QFileInfo(cacheFolder).fileName())
    , m_settings(settings)
    , m_log(settings, "KPluginChannelCleanCache::")
{}

bool KPluginChannelCleanCache::isDue() const
{
    const QDate last = QDateTime::fromSecsSinceEpoch(m_settings->lastCleanCacheTime()).date();
    QString reason;
    if (!m_settings->isEnableCleanCache())
        reason = "cleanCache is not enabled";
    else if (!isTargetCleanCacheProcess())
        reason = QString("current process(%1) is not targetCleanCacheProcess")
                     .arg(QCoreApplication::applicationName());
    else if (last == QDate::currentDate())
        reason = "cache has been cleaned today";
    else if (!clientVersion().match(m_clientVersion).hasMatch())
        reason = QString("currClientVer(%1) is not valid").arg(m_clientVersion);
    if (!reason.isEmpty())
        m_log.logInfo("cleanCache", reason);
    return reason.isEmpty();
}

void KPluginChannelCleanCache::cleanCache()
{
    if (!isDue())
        return;
    // Stored before cleaning, so that a program that ends meanwhile doesn't clean again at each start.
    m_settings->setLastCleanCacheTime(QDateTime::currentSecsSinceEpoch());
    m_log.logInfo(__func__, "start clean cache");
    cleanClientVerCacheDir();
    KPluginChannelReporter(m_settings).reportCacheFileClean(buildCleanInfo());
}

// Keeps the folders of this version, newer ones, the version that was started last and a few older ones.
void KPluginChannelCleanCache::cleanClientVerCacheDir()
{
    QStringList versions =
        QDir(m_mainFolder).entryList(QDir::Dirs | QDir::NoDotAndDotDot).filter(clientVersion());
    std::sort(versions.begin(), versions.end(), versionGreater);
    const QString latest = kpluginchannel::configuredVersion();
    int older = m_settings->minValidOldVekVersionCount();
    for (const QString& version : qAsConst(versions)) {
        const QString folder = m_mainFolder + '/' + version;
        const bool isCurrent = !versionGreater(m_clientVersion, version) || version == latest;
        if (isCurrent || older-- > 0)
            m_valid[version] = cleanConfigVerCacheDir(folder);
        else
            m_expired[version] = cleanSingleExpiredClientVerCacheDir(folder);
    }
}

KPluginChannelCleanCache::CleanInfo
KPluginChannelCleanCache::cleanSingleExpiredClientVerCacheDir(const QString& folder) const
{
    CleanInfo info;
    const QList<qint64> caches = kpluginchannel::versionFolders(folder);
    info.caches = info.needless = caches.size();
    for (qint64 cache : caches)
        info.failures += !cleanSingleExpiredOrInvalidConfigVerCacheDir(folder + '/' + QString::number(cache));
    QFile list(folder + '/' + KPluginChannelSecondCache::FileName);
    info.hadList = list.exists();
    info.isListRemoved = !info.hadList || list.remove();
    info.isFolderRemoved = QDir().rmdir(folder);
    if (!info.isFolderRemoved)
        m_log.logWarning(__func__, "fail to rmdir expiredClientVerDir: " + folder);
    return info;
}

// Keeps the newest valid caches, and the newest one that can be used without a server.
KPluginChannelCleanCache::CleanInfo
KPluginChannelCleanCache::cleanConfigVerCacheDir(const QString& folder) const
{
    CleanInfo info;
    const QList<qint64> caches = kpluginchannel::versionFolders(folder);
    const qint64 usable = kpluginchannel::findCachedVersions(folder).usable;
    info.caches = caches.size();
    int kept = 0;
    for (qint64 cache : caches) {
        const bool isSound = kpluginchannel::isSound(folder, cache);
        if (cache == usable || (isSound && kept < m_settings->maxFirstCacheCount())) {
            ++kept;
            continue;
        }
        ++info.needless;
        info.failures += !cleanSingleExpiredOrInvalidConfigVerCacheDir(folder + '/' + QString::number(cache));
    }
    return info;
}

// Deletes the channel's files. If the folder contains other files, it is kept.
bool KPluginChannelCleanCache::cleanSingleExpiredOrInvalidConfigVerCacheDir(const QString& folder) const
{
    for (const char* name : {"data", "ids"})
        QFile::remove(folder + '/' + QLatin1String(name));
    const bool isRemoved = QDir().rmdir(folder);
    if (isRemoved)
        m_log.logInfo(__func__, "removed " + folder);
    else
        m_log.logWarning(__func__, "fail to rmdir expiredConfigVerDir: " + folder);
    return isRemoved;
}

QString KPluginChannelCleanCache::buildCleanInfo() const
{
    const auto listOf = [](const QMap<QString, CleanInfo>& infos, bool isExpired) {
        QJsonArray list;
        for (auto info = infos.cbegin(); info != infos.cend(); ++info) {
            QJsonObject object{{"client_version", info.key()},
                               {"firstcache_sum", QString::number(info->caches)},
                               {"firstcache_needclean_count", QString::number(info->needless)},
                               {"firstcache_clean_failcount", QString::number(info->failures)}};
            if (isExpired) {
                object["secondcahce_isexist"] = QString::number(info->hadList);
                object["secondcahce_iscleansuccess"] = QString::number(info->isListRemoved);
                object["clientverdir_iscleansuccess"] = QString::number(info->isFolderRemoved);
            }
            list << object;
        }
        return list;
    };
    return QString::fromUtf8(
        kpluginchannel::toCompactJson({{"validclientver_cleaninfo", listOf(m_valid, false)},
                                       {"expiredclientver_cleaninfo", listOf(m_expired, true)}}));
}
