// The updates of a domain configuration, which run on the GUI thread after a timer or a response.

#include "platform/WholeFile.h"
#include "platform/download/HttpRequest.h"
#include "platform/krt/kcmc.h"
#include "runtime/KxLoggerLite.h"
#include "services/domains/DomainFiles.h"
#include "services/domains/KConfigChecker.h"
#include "services/domains/KDomainConfig.h"
#include "services/domains/KDomainMgrSettings.h"

#include <QFile>
#include <QJsonDocument>
#include <QJsonObject>

#include <limits>

namespace {

constexpr qint64 MillisecondsBetweenForcedUpdates = 300 * 1000;
constexpr qint64 MillisecondsUntilNextRound = 5 * 60 * 1000;
constexpr std::chrono::seconds HeaderTimeout(10);
constexpr int RetryDelay = 1000;
constexpr int LeastRetries = 3;
constexpr int SwitchDelay = 3000;

const char UnencryptedConfig[] = "drive/vek-private-entry.json";
const char EncryptedConfig[] = "gateway/config";

void log(const char* function, const char* kind, const char* path)
{
    const QString text = QString("%1: request %2 domain config: %3").arg(function, kind, path);
    KxLoggerLite::writeInfo("[KDomainConfig]", text);
}

bool isUnderWay(const KDownloadTask& task)
{
    return task.status() == DownloadStatus::Pending || task.status() == DownloadStatus::Running;
}

KDownloadParams signedParams(const QString& url)
{
    return KDownloadParams().setHeader("sign", gatewaySign(url));
}

} // namespace

// Reads the copy again if another process has written a newer one.
void KDomainConfig::refreshConfig()
{
    if (m_isCustomDomain || KDomainMgrSettings().lastUpdate(m_cachePath.isEmpty()) <= m_loadedTime)
        return;
    if (QFile::exists(m_cachePath))
        loadCache(m_cachePath, true, KDomainOrigin::Cache);
    else
        loadCache(m_customCachePath, areCustomDomainFilesEncrypted(), KDomainOrigin::File);
}

void KDomainConfig::update(bool force, bool switchLocal)
{
    if (m_isMultiNetwork) {
        checkConfigUrl(false);
        return;
    }
    if (m_candidates.isEmpty() && m_customFiles.size() < 2)
        return;
    if (!m_candidates.isEmpty() && switchLocal)
        downloadConfig(false);
    else if (!m_candidates.isEmpty())
        updateFromServer(force);
    else if (switchLocal)
        switchLocalFile();
    // This program updates the copy itself, so it needn't watch for updates by others.
    m_refreshTimer.stop();
}

void KDomainConfig::switchLocalFile()
{
    m_localPath = m_customFiles[(m_customFiles.indexOf(m_localPath) + 1) % m_customFiles.size()];
    const bool isEncrypted = areCustomDomainFilesEncrypted();
    const QByteArray json = readConfigFile(m_localPath, isEncrypted);
    const KDomainOrigin origin{KDomainOrigin::File, m_localPath, QDateTime::currentDateTime()};
    if (!json.isEmpty() && parseConfig(json, origin) == Contents::Services)
        m_loadedTime = saveConfigFile(m_customCachePath, json, isEncrypted, m_cachePath.isEmpty());
}

void KDomainConfig::updateFromServer(bool force)
{
    const bool isForced = force && (!m_lastForcedUpdate.isValid() ||
                                    m_lastForcedUpdate.hasExpired(MillisecondsBetweenForcedUpdates));
    if (isForced)
        m_lastForcedUpdate.start();
    if (isForced || !QFile::exists(m_cachePath) || readConfigFile(m_cachePath, true).isEmpty()) {
        downloadConfig(false);
        return;
    }
    refreshConfig();
    const qint64 left = cacheTimeLeft();
    if (left > 0) {
        armUpdateTimer(left);
        checkVersion();
    } else if (isDigestCheckedBeforeUpdate()) {
        checkHeader();
    } else {
        downloadConfig(false);
    }
}

void KDomainConfig::armUpdateTimer(qint64 milliseconds)
{
    if (milliseconds >= 1 && milliseconds <= std::numeric_limits<int>::max())
        m_updateTimer.start(int(milliseconds));
}

void KDomainConfig::checkVersion()
{
    if (!m_current.isFolder() || isUnderWay(m_versionTask))
        return;
    KDownloadParams params;
    params.setUrl(m_current.url + "version")
        .setLargestSize(LargestDomainConfig)
        .setTag("domain_config_verison");
    m_versionTask.attach(KDownloadMgr::defaultInstance()->createTask(params));
    m_versionTask.run();
}

void KDomainConfig::onGetVersionSuccess()
{
    const QString version = QJsonDocument::fromJson(m_versionTask.getData())["version"].toString();
    const std::lock_guard lock(m_mutex);
    if (!version.isEmpty() && version != m_tables.version)
        downloadConfig(false);
}

void KDomainConfig::checkHeader()
{
    http::Request request{m_current.url};
    request.longestSilence = HeaderTimeout;
    request.redirections = http::Request::NotLessSafe;
    auto* const head = new platform::HttpRequest(request, this);
    connect(head, &platform::HttpRequest::finished, this, &KDomainConfig::onGetConfigUrlHeader);
    connect(head, &platform::HttpRequest::finished, head, &QObject::deleteLater);
    head->head();
}

void KDomainConfig::onGetConfigUrlHeader(const platform::HttpAnswer& answer)
{
    const QString digest = QString::fromLatin1(answer.header("ETag")).section('"', 1, 1);
    std::unique_lock lock(m_mutex);
    const QString path = m_cachePath;
    lock.unlock();
    const QString known = [&path] {
        const platform::WholeFileLock fileLock(path);
        return KDomainMgrSettings().lastMd5();
    }();
    lock.lock();
    if (m_isCustomDomain)
        return;
    if (digest.isEmpty() || digest.compare(known, Qt::CaseInsensitive) != 0) {
        downloadConfig(false);
        return;
    }
    m_loadedTime = QDateTime::currentMSecsSinceEpoch();
    KDomainMgrSettings().setLastUpdate(false, m_loadedTime);
    armUpdateTimer(1000 * m_tables.cacheControl);
}

bool KDomainConfig::canDownload() const
{
    return m_current.isValid() && !isUnderWay(m_configTask);
}

void KDomainConfig::download(const QString& url, KDownloadParams params, const char* tag, bool mayBeEntry)
{
    params.setUrl(url).setLargestSize(LargestDomainConfig).setTag(tag);
    m_download = {m_current, url, mayBeEntry, m_generation};
    m_configTask.attach(KDownloadMgr::defaultInstance()->createTask(params));
    m_configTask.run();
}

void KDomainConfig::downloadConfig(bool retry)
{
    if (!canDownload())
        return;
    if (!retry)
        m_retryBudget = qMax(m_candidates.size(), LeastRetries);

    QString url = m_current.url;
    KDownloadParams params;
    if (m_current.isFolder() && m_current.version == "V6") {
        url += "encryption";
        GatewayEnvelope envelope;
        encryptRequest({url.toUtf8(), "/private-entry.json", {}, "GET"}, {}, envelope);
        m_hasMadeEnvelope = true;
        setEnvelope(params, envelope);
    } else if (m_current.isFolder() && m_isV7Encrypted) {
        url += EncryptedConfig;
        params = signedParams(url);
        log("downloadConfig", "encrypted", EncryptedConfig);
    } else if (m_current.isFolder()) {
        url += UnencryptedConfig;
        log("downloadConfig", "unencrypted", UnencryptedConfig);
    }
    download(url, params, "domain_config_download", true);
}

// Downloads the configuration that an entry leads to. It may not be another entry and isn't retried
// separately, because a server with entries only would be asked endlessly.
void KDomainConfig::downloadV7OldConfig()
{
    if (!canDownload())
        return;
    QString url = m_current.url;
    if (m_current.isFolder()) {
        url += UnencryptedConfig;
        log("downloadV7OldConfig", "unencrypted", UnencryptedConfig);
    }
    download(url, {}, "domain_config_download", false);
}

void KDomainConfig::initEncryptData()
{
    if (!canDownload())
        return;
    m_retryBudget = qMax(m_candidates.size(), LeastRetries);
    QString url = m_current.url;
    KDownloadParams params;
    if (m_current.isFolder() && !m_isMultiNetwork) {
        url += EncryptedConfig;
        params = signedParams(url);
        log("initEncryptData", "encrypted", EncryptedConfig);
    }
    download(url, params, "domain_gateway_config_download", true);
}

// Requests the configuration from a gateway, which uses the encrypted path instead of the address.
void KDomainConfig::downloadFromGateway()
{
    GatewayEnvelope envelope;
    if (!canDownload() || !encryptForGateway({m_current.url.toUtf8(), "gateway/router", {}, "GET"}, envelope))
        return;
    m_encryptionParameters = envelope.encryptionParameters;
    KDownloadParams params;
    setEnvelope(params, envelope);
    download(m_current.url, params, "domain_gateway_router_download", false);
}

void KDomainConfig::onDownloadSuccess()
{
    QByteArray json = plainAnswer(m_configTask);
    std::unique_lock lock(m_mutex);
    if (m_download.generation != m_generation)
        return;
    const bool wasPrivateV7 = m_tables.isPrivateV7;
    const bool isV7 = m_download.config.version == "V7";
    if (m_isMultiNetwork)
        m_tables.isPrivateV7 = isV7; // selects the expected formats
    const Contents contents = parseConfig(
        json, {KDomainOrigin::Server, m_download.url, QDateTime::currentDateTime()}, m_download.mayBeEntry);
    if (contents == Contents::NoServices)
        Q_EMIT configContentsInvalid(json);
    if (contents == Contents::Entry)
        return;
    if (contents != Contents::Services) {
        // The response can be the sign-in page of a network, or the server's maintenance page.
        if (m_isMultiNetwork)
            m_tables.isPrivateV7 = wasPrivateV7;
        onDownloadError({});
        return;
    }

    if (m_isMultiNetwork) {
        m_tables.isPrivateV7 = isV7;
        injectIsPrivateV7(json, isV7, json);
        startPeriodicCheck();
        Q_EMIT configsCheckFinished(false, true);
    } else {
        armUpdateTimer(1000 * m_tables.cacheControl);
    }
    const QString path = m_cachePath;
    if (path.isEmpty())
        return;
    // Released while writing, so that a slow disk doesn't block threads that need an address.
    lock.unlock();
    const qint64 written = saveConfigFile(path, json, true, false);
    lock.lock();
    if (written == 0)
        return;
    m_loadedTime = written;
    if (m_isMultiNetwork)
        KDomainMgrSettings().setLastUrl(m_download.config);
}

void KDomainConfig::onDownloadError(const KDownloadErrorInfo& error)
{
    const std::lock_guard lock(m_mutex);
    if (m_download.generation != m_generation)
        return;
    const bool hasNext =
        m_retryBudget > 0 && !m_candidates.isEmpty() && m_current != m_candidates.constLast();
    if (m_isMultiNetwork && !hasNext)
        Q_EMIT configsCheckFinished(false, true);
    if (m_retryBudget > 0) {
        --m_retryBudget;
        if (!m_candidates.isEmpty())
            m_current = m_candidates[(m_candidates.indexOf(m_current) + 1) % m_candidates.size()];
        later([this] { downloadConfig(true); }, RetryDelay);
    } else {
        // The next round starts after a while or when the network is available again, because only the
        // servers may have failed.
        m_networkReturn.await();
        armUpdateTimer(MillisecondsUntilNextRound);
    }
    Q_EMIT configDownloadFailed(error.url, error.errorCode, error.httpStatusCode, error.description);
}

bool KDomainConfig::encryptForGateway(const GatewayRequest& request, GatewayEnvelope& envelope)
{
    if (!m_encryptionParameters.isEmpty())
        envelope.encryptionParameters = m_encryptionParameters;
    m_hasMadeEnvelope = true;
    return encryptRequest(request, m_entry.publicKey, envelope);
}

// Starts to check the servers of products with several networks. The address that worked last is tried first,
// and its copy is used immediately.
void KDomainConfig::checkConfigUrl(bool force)
{
    const DomainConfigUrl last = force ? DomainConfigUrl() : KDomainMgrSettings().lastUrl();
    if (last.isValid() && m_candidates.contains(last)) {
        const bool wasPrivateV7 = std::exchange(m_tables.isPrivateV7, last.version == "V7");
        if (loadCache(m_cachePath, true, KDomainOrigin::Cache)) {
            m_current = last;
            later([this] { checkCurrentUrl(); });
            return;
        }
        m_tables.isPrivateV7 = wasPrivateV7;
    }
    if (m_current.isValid())
        later([this] { downloadConfig(false); });
    else
        Q_EMIT configsCheckFinished(false, true);
}

void KDomainConfig::checkCurrentUrl()
{
    if (!m_singleChecker) {
        m_singleChecker = new KConfigChecker(this);
        connect(m_singleChecker, &KConfigChecker::configUrlCheckFinished, this,
                &KDomainConfig::onConfigUrlCheckFinished);
    }
    m_singleChecker->reset();
    m_singleChecker->setCurrentConfig(m_current);
    m_singleChecker->setConfigUrls(m_candidates);
    m_singleChecker->checkCurrentConfig();
}

void KDomainConfig::startPeriodicCheck()
{
    if (!m_periodicChecker) {
        m_periodicChecker = new KConfigChecker(this);
        connect(m_periodicChecker, &KConfigChecker::configUrlsCheckFinished, this,
                &KDomainConfig::onConfigUrlsCheckFinished);
    }
    m_periodicChecker->reset();
    m_periodicChecker->setCurrentConfig(m_current);
    m_periodicChecker->setConfigUrls(m_candidates);
    m_periodicChecker->startPeriodicCheck();
}

void KDomainConfig::onConfigUrlCheckFinished(bool ok)
{
    const std::lock_guard lock(m_mutex);
    if (m_isCustomDomain)
        return;
    if (ok) {
        startPeriodicCheck();
        Q_EMIT configsCheckFinished(false, false);
        if (cacheTimeLeft() <= 0)
            downloadConfig(false);
        return;
    }
    // The current services stay valid until another server has responded.
    m_isReplacing = true;
    m_current = m_candidates.value(0);
    checkConfigUrl(true);
}

void KDomainConfig::onConfigUrlsCheckFinished(bool ok, const QString& url, const QString& version)
{
    const std::lock_guard lock(m_mutex);
    if (m_isCustomDomain || url == m_current.url)
        return;
    m_isReplacing = true;
    m_current = {url, version};
    checkConfigUrl(true);
    later([this, ok] { Q_EMIT configsCheckFinished(true, ok); }, SwitchDelay);
}
