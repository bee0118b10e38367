#include "services/icons/KAppIconConfig.h"

#include "services/domains/appconfig/kappconfig.h"
#include "services/icons/AppIconCacheTasks.h"
#include "ui/icons/PictureKind.h"

KAppIconConfig::KAppIconConfig(const QString& name, const QString& localFilePath, const QString& serverUrl,
                               QObject* parent)
    : KConfigModel(parent)
    , m_name(name)
    , m_localFilePath(localFilePath)
    , m_serverUrl(serverUrl)
{}

QString KAppIconConfig::cacheFolder()
{
    return kappconfig::getGeneralCachePath() + "/appicon";
}

QString KAppIconConfig::cacheFilePath(const QString& name)
{
    return cacheFolder() + '/' + name + ".svg";
}

ServerParam KAppIconConfig::serverParam()
{
    constexpr int Timeout = 10;
    return {m_serverUrl, Timeout};
}

int KAppIconConfig::cacheValidityMinute()
{
    return kappconfig::getCacheValidityMinute();
}

// Rejects content that isn't an image, because cached files are never downloaded again.
QByteArray KAppIconConfig::extractDataFromServerData(const QByteArray& body)
{
    return pictureKind(body) == PictureKind::None ? QByteArray() : body;
}

KGetCacheTask* KAppIconConfig::createGetCacheTask()
{
    return new KAppIconGetCacheTask(cacheFilePath(), cacheValidityMinute(), m_serverUrl);
}

KUpdateCacheTask* KAppIconConfig::createUpdateCacheTask(bool)
{
    return new KAppIconUpdateCacheTask(cacheFilePath(), getData(), m_serverUrl);
}

void KAppIconConfig::checkHasUpdateOnServer()
{
    onCheckHasUpdateFinished(false, false);
}

#include "moc_KAppIconConfig.cpp"
