#include "services/domains/KOnlineDomainConfigBase.h"

#include "core/BackgroundTasks.h"
#include "net/NetworkReturn.h"
#include "platform/AddressForLog.h"
#include "platform/WholeFile.h"
#include "platform/krt/kcc.h"
#include "platform/krt/kcmc.h"
#include "platform/krt/settings.h"
#include "services/domains/DomainFiles.h"
#include "services/domains/KDomainConfigSaveTask.h"
#include "services/domains/KTimerByIdle.h"

#include <QCoreApplication>
#include <QDateTime>
#include <QFile>

#include <utility>

namespace {

constexpr int RefreshInterval = 60000;
constexpr int RetryInterval = 1000;
constexpr int IntervalBetweenRounds = 5 * 60 * 1000;
constexpr int FewestRetries = 3;
constexpr quint64 UsualCacheControl = 86400;
constexpr qint32 AnswerTimeout = 5;

} // namespace

KOnlineDomainConfigBase::KOnlineDomainConfigBase()
    : m_isZarnApp(QCoreApplication::applicationName() == "zarn")
{}

void KOnlineDomainConfigBase::setOnlineConfigUrls(const QStringList& urls, FinishCallback finished)
{
    if (urls == m_configUrls) {
        if (finished)
            finished(false);
        return;
    }
    finish(false);
    m_finishCallback = std::move(finished);
    m_configUrls = urls;
    m_urlIndex = 0;
    m_cacheFilePath = domainCacheFile(urls);
    QStringList addresses;
    for (const QString& url : urls)
        addresses << platform::addressForLog(url);
    logInfo("KOnlineDomainConfigBase::setOnlineConfigUrls", "urls=" + addresses.join(','));

    m_taskId = 0;
    if (m_downloadTask)
        m_downloadTask->cancel();
    for (KTimerByIdle* timer : {m_retryDownloadTimer, m_cacheUpdateTimer}) {
        if (timer)
            timer->stop();
    }
    loadOrDownloadConfig();
    QMetaObject::invokeMethod(this, &KOnlineDomainConfigBase::setRefreshTimerStatus);
}

void KOnlineDomainConfigBase::clearDomainConfig()
{
    logInfo("KOnlineDomainConfigBase::clearDomainConfig");
    setOnlineConfigUrls({}, {});
    KDomainConfigBase::clearDomainConfig();
}

void KOnlineDomainConfigBase::loadOrDownloadConfig()
{
    if (loadOnlineConfigCache())
        finish(true);
    else
        QMetaObject::invokeMethod(this, [this] { downloadOnlineConfig(false); });
}

bool KOnlineDomainConfigBase::loadOnlineConfigCache()
{
    bool ok = false;
    {
        // Locked, so that the file matches its digest.
        const platform::WholeFileLock lock(m_cacheFilePath);
        ok = updateDomainConfig(m_cacheFilePath, true);
    }
    logInfo("KOnlineDomainConfigBase::loadOnlineConfigCache", ok ? "succeed" : "failed");
    if (ok) {
        m_loadTime = QDateTime::currentMSecsSinceEpoch();
        QMetaObject::invokeMethod(this, &KOnlineDomainConfigBase::startCacheUpdateTimer);
    }
    return ok;
}

KDomainConfigSignInfo KOnlineDomainConfigBase::signInfo() const
{
    return {KDomainConfigSignInfo::Digest, krt::kcc::flushRead(cacheSignKey(m_cacheFilePath)).toString()};
}

void KOnlineDomainConfigBase::downloadOnlineConfig(bool isRetry)
{
    if (m_taskId != 0 || m_urlIndex >= m_configUrls.size())
        return finish(false);
    if (!m_downloadTask) {
        m_downloadTask = new KDownloadTask(this);
        m_downloadTask->setOption(DownloadOption::AnswerTimeout, &AnswerTimeout);
        connect(m_downloadTask, &KDownloadTask::onSuccess, this,
                [this](TASKID id) { onDownloadSuccess(id); });
        connect(m_downloadTask, &KDownloadTask::onError, this, &KOnlineDomainConfigBase::onDownloadError);
    }
    const QString url = m_configUrls[m_urlIndex];
    logInfo("KOnlineDomainConfigBase::downloadOnlineConfig",
            "Start download, configUrl=" + platform::addressForLog(url));
    if (!isRetry)
        m_retryCount = qMax(FewestRetries, m_configUrls.size());
    KDownloadParams params;
    params.setUrl(url)
        .setTag("domain_config_download")
        .setOperation(KDownloadParams::Get)
        .setLargestSize(LargestDomainConfig)
        .setEnableVerifyCert(
            !krt::kcc::value("vekoffice/common/DomainMgr/IgnoreSslErrorOnDownload").toBool());
    m_taskId = KDownloadMgr::defaultInstance()->createTask(params);
    m_downloadTask->attach(m_taskId);
    m_downloadTask->run();
}

void KOnlineDomainConfigBase::onDownloadSuccess(TASKID id)
{
    if (id != m_taskId)
        return;
    m_taskId = 0;
    logInfo("KOnlineDomainConfigBase::onDownloadSuccess");
    if (m_cacheUpdateTimer)
        m_cacheUpdateTimer->stop();
    const QByteArray data = m_downloadTask->getData();
    const KDomainOrigin origin{KDomainOrigin::Server, m_configUrls.value(m_urlIndex),
                               QDateTime::currentDateTime()};
    if (!updateConfigData(data, false, false, origin))
        return handleFailure({});
    m_loadTime = QDateTime::currentMSecsSinceEpoch();
    saveConfigDataToCacheFile(data);
    finish(true);
}

void KOnlineDomainConfigBase::onDownloadError(TASKID id, const KDownloadErrorInfo& error)
{
    if (id != m_taskId)
        return;
    m_taskId = 0;
    handleFailure(error);
}

// Called if the download has failed or its content isn't a configuration.
void KOnlineDomainConfigBase::handleFailure(const KDownloadErrorInfo& error)
{
    finish(false);
    logInfo("KOnlineDomainConfigBase::onDownloadError",
            QString("url=%1, errCode=%2, httpCode=%3, desc=%4")
                .arg(platform::addressForLog(error.url), QString::number(error.errorCode),
                     QString::number(error.httpStatusCode), error.description));
    if (m_retryCount > 0) {
        --m_retryCount;
        m_urlIndex = m_urlIndex + 1 < m_configUrls.size() ? m_urlIndex + 1 : 0;
        if (!m_retryDownloadTimer) {
            m_retryDownloadTimer =
                createTimer("m_retryDownloadTimer", [this] { downloadOnlineConfig(true); });
            m_retryDownloadTimer->setSingleShot(true);
            m_retryDownloadTimer->setInterval(RetryInterval);
        }
        m_retryDownloadTimer->start();
    } else {
        if (!m_networkReturn) {
            m_networkReturn = new NetworkReturn(this);
            connect(m_networkReturn, &NetworkReturn::returned, this, [this] {
                // Doesn't interrupt a running download, whose callers would otherwise be notified of a
                // failure.
                if (m_taskId == 0)
                    downloadOnlineConfig(false);
            });
        }
        m_networkReturn->await();
        // The next round starts after a while too, because only the servers may have failed.
        startUpdateTimer(IntervalBetweenRounds);
    }
    Q_EMIT sig_configDownloadFailed(error.url, error.errorCode, error.httpStatusCode, error.description);
}

void KOnlineDomainConfigBase::saveConfigDataToCacheFile(const QByteArray& data)
{
    if (m_cacheFilePath.isEmpty())
        return;
    constexpr char function[] = "KOnlineDomainConfigBase::saveConfigDataToCacheFile";
    const QString path = m_cacheFilePath;
    auto* task = new KDomainConfigSaveTask(lastUpdateKey(), path, data, true);
    connect(task, &KDomainConfigSaveTask::sig_configWriteFailed, this,
            [=](qint64 expectedSize, qint64 writtenSize, const QString& error) {
                logError(function, "Write cache file failed, path=" + path);
                Q_EMIT sig_configWriteFailed(expectedSize, writtenSize, error);
            });
    connect(task, &KDomainConfigSaveTask::sig_configCreateFailed, this, [=] {
        logError(function, "Create cache file failed, path=" + path);
        Q_EMIT sig_configCreateFailed(path);
    });
    connect(task, &KDomainConfigSaveTask::sig_configWriteSucceed, this, [=] {
        logInfo(function, "Save to cache file succeed, path=" + path);
        Q_EMIT sig_configFileChanged(path);
        startCacheUpdateTimer();
    });
    corvane::runInBackground(task);
}

quint64 KOnlineDomainConfigBase::lastUpdateTime() const
{
    return krt::KCommonSettings().value("DomainMgr/" + lastUpdateKey()).toULongLong();
}

void KOnlineDomainConfigBase::startCacheUpdateTimer()
{
    if (!m_isZarnApp || m_cacheFilePath.isEmpty() || !QFile::exists(m_cacheFilePath))
        return;
    const quint64 written = lastUpdateTime();
    const auto now = quint64(QDateTime::currentMSecsSinceEpoch());
    quint64 interval = 0;
    if (written != 0 && written <= now) {
        const quint64 said = readCacheControl(m_cacheFilePath, true);
        const quint64 longest = (said ? said : UsualCacheControl) * 1000;
        interval = now - written < longest ? longest - (now - written) : 0;
    }
    logInfo("KOnlineDomainConfigBase::startCacheUpdateTimer", QString("interval=%1").arg(interval));
    startUpdateTimer(interval);
}

void KOnlineDomainConfigBase::startUpdateTimer(quint64 interval)
{
    if (!m_cacheUpdateTimer) {
        m_cacheUpdateTimer = createTimer("m_cacheUpdateTimer", [this] { downloadOnlineConfig(false); });
        m_cacheUpdateTimer->setSingleShot(true);
    }
    m_cacheUpdateTimer->setInterval(interval);
    m_cacheUpdateTimer->start();
}

void KOnlineDomainConfigBase::setRefreshTimerStatus()
{
    if (m_configUrls.isEmpty()) {
        if (m_refreshConfigTimer)
            m_refreshConfigTimer->stop();
        return;
    }
    if (!m_refreshConfigTimer) {
        m_refreshConfigTimer = new KTimerByIdle(this);
        m_refreshConfigTimer->setInterval(RefreshInterval);
        m_refreshConfigTimer->setCallback(this, [this] { checkForNewerCache(); });
    }
    m_refreshConfigTimer->start();
}

void KOnlineDomainConfigBase::checkForNewerCache()
{
    if (quint64(m_loadTime) >= lastUpdateTime())
        return;
    logInfo("KOnlineDomainConfigBase::setRefreshTimerStatus", "m_refreshConfigTimer trigger");
    loadOnlineConfigCache();
}

void KOnlineDomainConfigBase::finish(bool ok)
{
    if (const FinishCallback callback = std::exchange(m_finishCallback, {}))
        callback(ok);
}

KTimerByIdle* KOnlineDomainConfigBase::createTimer(const char* name, std::function<void()> callback)
{
    auto* timer = new KTimerByIdle(this);
    timer->setCallback(this, [this, name, callback] {
        logInfo(name, QString(name) + " trigger");
        callback();
    });
    return timer;
}

bool KOnlineDomainConfig::initConfig()
{
    QStringList urls = krt::kcmc::value("DomainCfgUrl", "value").split(',', Qt::SkipEmptyParts);
    const QString parameters =
        krt::kcc::value("vekoffice/common/DomainMgr/OnlineConfigRequestParams").toString();
    for (QString& url : urls)
        url += parameters;
    setOnlineConfigUrls(urls, {});
    return !urls.isEmpty();
}

#include "moc_KOnlineDomainConfigBase.cpp"
