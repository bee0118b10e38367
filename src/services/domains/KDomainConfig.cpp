/*
 * Builds the tables of services from a local file, a cached copy and the servers' answers, all of
 * which pass through parseConfig(). initConfig() chooses the addresses, derives the file paths
 * from them, loads the local file and then the remote data, and reset() repeats these steps in the
 * same order. A custom configuration takes the place of the servers' one: their addresses are
 * dropped while it is in use and read again afterwards. The handlers of the timers lock m_mutex
 * themselves, whereas hasV7Configuration() relies on the lock of its caller.
 */
#include "services/domains/KDomainConfig.h"

#include "core/Capabilities.h"
#include "platform/WholeFile.h"
#include "platform/krt/kcmc.h"
#include "runtime/ciphers/ConfigurationCipher.h"
#include "services/domains/DomainFiles.h"
#include "services/domains/KConfigChecker.h"
#include "services/domains/KDomainMgrSettings.h"

#include <QCryptographicHash>
#include <QFileInfo>

#include <utility>

namespace {

constexpr int RefreshInterval = 60 * 1000;
constexpr qint32 SecondsToAnswer = 5;
constexpr qint64 MillisecondsToFirstUpdate = 5000; // a program that has just started has more urgent work

// Keeps the configured order, in which the first valid address becomes the current one.
QList<DomainConfigUrl> configuredUrls(const char* key, const char* version)
{
    QList<DomainConfigUrl> result;
    for (const QString& url : krt::kcmc::value("DomainCfgs", key).split(',', Qt::SkipEmptyParts)) {
        const DomainConfigUrl config{url, version};
        if (config.isValid())
            result << config;
    }
    return result;
}

QString cacheFileOf(const QString& urls)
{
    return domainCacheFile(urls.split(',', Qt::SkipEmptyParts));
}

} // namespace

KDomainConfig::KDomainConfig(const QString& localPath, const QString& url, std::recursive_mutex& mutex)
    : m_mutex(mutex)
    , m_isMultiNetwork(krt::kcmc::support("MutiNetSwitch"))
    , m_isV7Encrypted(krt::kcmc::support("V7EncryptRequest"))
{
    // An empty mode isn't "0", so parseConfig() expects the V7 form until an entry says otherwise.
    if (m_isV7Encrypted && hasV7Configuration())
        m_entry.encryptionMode.clear();
    // If the file doesn't exist, the path stays empty and setPaths() chooses a default.
    if (QFile::exists(localPath))
        m_localPath = localPath;
    // A valid address given here is used alone: readCandidates() returns early and leaves
    // m_candidates empty, which is how isForOneAddress() recognizes this case.
    if (const DomainConfigUrl config{url, "V6"}; config.isValid())
        m_current = config;

    for (KDownloadTask* task : {&m_configTask, &m_versionTask})
        task->setOption(DownloadOption::AnswerTimeout, &SecondsToAnswer);
    connect(&m_configTask, &KDownloadTask::onSuccess, this, &KDomainConfig::onDownloadSuccess);
    connect(&m_configTask, &KDownloadTask::onError, this,
            [this](TASKID, const KDownloadErrorInfo& error) { onDownloadError(error); });
    connect(&m_versionTask, &KDownloadTask::onSuccess, this, &KDomainConfig::onGetVersionSuccess);
    m_updateTimer.setSingleShot(true);
    m_refreshTimer.setInterval(RefreshInterval);
    // The event loop calls this without the lock. With several networks, the address is checked
    // first, because the current one may not be reachable from the present network.
    connect(&m_updateTimer, &QTimer::timeout, this, [this] {
        const std::lock_guard lock(m_mutex);
        if (m_isMultiNetwork)
            checkConfigUrl(false);
        else
            updateFromServer(false);
    });
    connect(&m_refreshTimer, &QTimer::timeout, this, [this] {
        const std::lock_guard lock(m_mutex);
        refreshConfig();
    });
    connect(&m_networkReturn, &NetworkReturn::returned, this, [this] {
        const std::lock_guard lock(m_mutex);
        downloadConfig(false);
    });
}

KDomainConfig::~KDomainConfig() = default;

void KDomainConfig::initConfig()
{
    readCandidates();
    setPaths();
    loadLocal();
    loadRemote();
}

// Doesn't use isSupported(), which would call the domain manager, whose lock the caller holds.
bool KDomainConfig::hasV7Configuration() const
{
    return corvane::hasV7ConfigurationUrl() && (!m_isMultiNetwork || m_tables.isPrivateV7);
}

bool KDomainConfig::isForOneAddress() const
{
    return m_current.isValid() && m_candidates.isEmpty();
}

void KDomainConfig::readCandidates()
{
    if (m_current.isValid())
        return;
    const bool isV7 = hasV7Configuration();
    if (m_isMultiNetwork || !isV7)
        m_candidates = configuredUrls("CfgUrl", "V6");
    // V6 addresses come first, so with several networks a V6 address is the first choice whenever
    // one is configured.
    if (m_isMultiNetwork || isV7)
        m_candidates += configuredUrls("CfgV7Url", "V7");
    m_current = m_candidates.value(0);
}

void KDomainConfig::setPaths()
{
    if (m_current.isValid()) {
        QStringList urls;
        for (const DomainConfigUrl& config : std::as_const(m_candidates))
            urls << config.url;
        // The file depends on the whole list, not on the current address, so changing from one
        // candidate to another keeps the same cached copy.
        m_cachePath = domainCacheFile(urls);
    }
    // A path from the constructor or from an earlier call stays, also after reset().
    if (!m_localPath.isEmpty())
        return;
    m_localPath = builtInDomainFile();
    m_customFiles = customDomainFiles();
    if (!m_customFiles.isEmpty()) {
        m_customCachePath = customDomainCacheFile(m_customFiles);
        // The cached copy of the custom files takes precedence over the files themselves.
        m_localPath = QFile::exists(m_customCachePath) ? m_customCachePath : m_customFiles.first();
    }
}

void KDomainConfig::loadLocal()
{
    if (!QFile::exists(m_localPath)) {
        Q_EMIT configLocalMissing();
        return;
    }
    // Only custom files can be encrypted; other local files are read as they are.
    const bool isCustom = m_localPath == m_customCachePath || m_customFiles.contains(m_localPath);
    const qint64 written = KDomainMgrSettings().lastUpdate(m_cachePath.isEmpty());
    parseConfig(readConfigFile(m_localPath, isCustom && areCustomDomainFilesEncrypted()),
                {m_localPath.startsWith(':') ? KDomainOrigin::BuiltIn : KDomainOrigin::File, m_localPath,
                 QFileInfo(m_localPath).lastModified()});
    // The stored time describes the cached copy, so it says nothing about the other local files.
    if (m_localPath == m_customCachePath)
        m_loadedTime = written;
    if (m_isV7Encrypted && hasV7Configuration() && !isForOneAddress())
        later([this] { initEncryptData(); });
}

void KDomainConfig::loadRemote()
{
    // With several networks, nothing is loaded before an address has been checked.
    if (m_isMultiNetwork) {
        checkConfigUrl(false);
        return;
    }
    // Without a usable copy, the download is requested right away. With one, it waits until the
    // copy expires, but at least 5 s: a copy with an hour left gives 3600000 ms, an expired one
    // 5000 ms.
    if (!m_cachePath.isEmpty() && !loadCache(m_cachePath, true, KDomainOrigin::Cache))
        later([this] { downloadConfig(false); });
    else if (!m_cachePath.isEmpty())
        later([this] { armUpdateTimer(qMax(cacheTimeLeft(), MillisecondsToFirstUpdate)); });
    if (!m_candidates.isEmpty() || !m_customFiles.isEmpty())
        later([this] { m_refreshTimer.start(); });
}

// Reads the time before the file. If another process writes both meanwhile, the file is only read once more.
bool KDomainConfig::loadCache(const QString& path, bool isEncrypted, KDomainOrigin::Kind kind)
{
    if (!QFile::exists(path))
        return false;
    m_loadedTime = KDomainMgrSettings().lastUpdate(m_cachePath.isEmpty());
    const QByteArray json = readConfigFile(path, isEncrypted);
    // A copy that can be read but has no services returns false as well, so that loadRemote()
    // downloads a new one.
    return !json.isEmpty() && parseConfig(json, {kind, path, QDateTime::fromMSecsSinceEpoch(m_loadedTime)}) ==
                                  Contents::Services;
}

// Returns for how many milliseconds the copy is still valid. A copy from the future isn't valid.
qint64 KDomainConfig::cacheTimeLeft() const
{
    const qint64 written = KDomainMgrSettings().lastUpdate(m_cachePath.isEmpty());
    const qint64 now = QDateTime::currentMSecsSinceEpoch();
    // With a validity of 86400 s, a copy written an hour ago has 82800000 ms left. An expired copy
    // gives a negative number, which loadRemote() raises to its minimum.
    return written > now ? 0 : written + 1000 * m_tables.cacheControl - now;
}

// Handles every configuration, whatever its origin. An entry only says how to get the real
// configuration, so it starts the next download and leaves the tables unchanged. An invalid
// document doesn't change them either.
KDomainConfig::Contents KDomainConfig::parseConfig(const QByteArray& json, const KDomainOrigin& origin,
                                                   bool mayBeEntry)
{
    const bool isV7Known = hasV7Configuration();
    if (mayBeEntry && m_isV7Encrypted && isV7Known && !m_isMultiNetwork && readEntry(json)) {
        later([this] { m_entry.encryptionMode == "0" ? downloadV7OldConfig() : downloadFromGateway(); });
        Q_EMIT encryptConfigReady();
        return Contents::Entry;
    }

    // The dialect decides which form is tried first. Without a V7 configuration, only V6 is
    // accepted.
    const bool isV7First = m_isV7Encrypted && isV7Known && m_entry.encryptionMode != "0";
    const DomainDialect likely = isV7First ? DomainDialect::V7First : DomainDialect::V6First;
    const auto document = DomainDocument::read(json, isV7Known ? likely : DomainDialect::V6Only);
    if (!document) {
        Q_EMIT configContentsInvalid(json);
        return Contents::Invalid;
    }
    const bool hasServices = !document->services.isEmpty();
    // The old tables stay until a document with services arrives, so an error message from the
    // server doesn't empty them. Without m_isReplacing, the document is merged into what is there.
    if (hasServices && std::exchange(m_isReplacing, false)) {
        DomainTables fresh;
        // hasV7Configuration() depends on this flag when there are several networks, so it has to
        // survive the replacement.
        fresh.isPrivateV7 = m_tables.isPrivateV7;
        m_tables = fresh;
    }
    // Set before the merge, so that explicit values in the document take precedence.
    if (hasServices && isV7First)
        m_tables.isPrivate = m_tables.isPrivateV7 = true;
    m_tables.merge(*document, origin);
    Q_EMIT configUpdated();
    return hasServices ? Contents::Services : Contents::NoServices;
}

bool KDomainConfig::readEntry(const QByteArray& json)
{
    const QString key = m_entry.publicKey;
    const bool isEntry = m_entry.read(json);
    // The parameters contain this process's key, encrypted with the old public key.
    // encryptRequest() reuses parameters that aren't empty, so they would go to a gateway that
    // can't decrypt them.
    if (m_entry.publicKey != key)
        m_encryptionParameters.clear();
    return isEntry;
}

// Returns an empty array both for a file that can't be opened and for an empty one. The callers
// that load cached copies treat either as no copy.
QByteArray KDomainConfig::readConfigFile(const QString& path, bool isEncrypted)
{
    QFile file(path);
    if (!file.open(QFile::ReadOnly)) {
        Q_EMIT configOpenFailed(path);
        return {};
    }
    const QByteArray contents = file.readAll();
    return isEncrypted ? QByteArray::fromStdString(decryptUrlSafeBase64Text(contents.toStdString()))
                       : contents;
}

// Returns the time of writing in milliseconds, or 0 on failure. Failures are also reported by
// signals.
qint64 KDomainConfig::saveConfigFile(const QString& path, const QByteArray& plain, bool isEncrypted,
                                     bool isLocal)
{
    const QByteArray contents =
        isEncrypted ? QByteArray::fromStdString(encryptConfigData(plain.toStdString())) : plain;
    // Held until the function returns, so that two programs that use this lock can't mix their
    // files and times.
    const platform::WholeFileLock lock(path);
    if (contents.isEmpty() || !lock.isHeld()) {
        Q_EMIT configCreateFailed(path);
        return 0;
    }
    // Stays negative if nothing could be written, which distinguishes a file that couldn't be
    // created from one that was written incompletely.
    qint64 written = -1;
    QString error;
    const auto write = [&](QIODevice& file) {
        written = file.write(contents);
        return written == contents.size();
    };
    if (!platform::writeWholeFile(path, write, &error)) {
        if (written < 0)
            Q_EMIT configCreateFailed(path);
        else
            Q_EMIT configWriteFailed(contents.size(), written, error);
        return 0;
    }
    KDomainMgrSettings settings;
    const qint64 now = QDateTime::currentMSecsSinceEpoch();
    // Set after the file is complete. In the opposite order, another program could combine the new
    // time with the old content and take it for current.
    settings.setLastUpdate(isLocal, now);
    if (isDigestCheckedBeforeUpdate())
        settings.setLastMd5(QCryptographicHash::hash(plain, QCryptographicHash::Md5).toHex());
    return now;
}

bool KDomainConfig::setCustomDomain(const QString& urls, const QString& contents, QString& cachePath)
{
    const QString path = cacheFileOf(urls);
    if (isForOneAddress() || path.isEmpty() || contents.isEmpty())
        return false;
    const QByteArray json = contents.toUtf8();
    // Content is saved only once it has proved to contain services, so a bad configuration never
    // replaces a cached one. It is in use from here on, whether or not saving succeeds.
    if (!useCustomDomain(json, urls))
        return false;
    saveConfigFile(path, json, true, true);
    cachePath = path;
    return true;
}

bool KDomainConfig::loadCustomDomainCache(const QString& urls)
{
    const QString path = cacheFileOf(urls);
    if (isForOneAddress() || !QFile::exists(path))
        return false;
    const QByteArray json = readConfigFile(path, true);
    return !json.isEmpty() && useCustomDomain(json, urls);
}

bool KDomainConfig::useCustomDomain(const QByteArray& contents, const QString& place)
{
    // Removes an earlier custom configuration or the servers' data and loads the local file again,
    // so the custom services are merged into the local ones only.
    if (m_isCustomDomain || m_current.isValid())
        reset(false);
    m_isCustomDomain = parseConfig(contents, {KDomainOrigin::Custom, place, QDateTime::currentDateTime()}) ==
                       Contents::Services;
    // reset(false) has removed the servers' addresses. If the custom content isn't usable, they
    // are needed again.
    if (!m_isCustomDomain)
        restoreDefaults();
    return m_isCustomDomain;
}

bool KDomainConfig::removeCustomDomainCache(const QString& urls)
{
    const QFileInfo file(cacheFileOf(urls));
    if (file.filePath().isEmpty())
        return false;
    // A file that doesn't exist counts as removed. A directory of that name is left alone and
    // gives false.
    return !file.exists() || (file.isFile() && QFile::remove(file.filePath()));
}

void KDomainConfig::clearCustomDomain()
{
    if (!isForOneAddress() && m_isCustomDomain)
        reset(true);
}

// Resets everything. If readCandidatesAgain is false, the servers' addresses are removed, so that their data
// can't replace a custom configuration.
void KDomainConfig::reset(bool readCandidatesAgain)
{
    ++m_generation;
    later([this] {
        m_versionTask.cancel();
        m_configTask.cancel();
        m_updateTimer.stop();
        for (KConfigChecker* checker : {m_periodicChecker, m_singleChecker}) {
            if (checker)
                checker->reset();
        }
    });
    m_tables = {};
    // readCandidates() does nothing while the current address is valid, so it has to be cleared
    // first.
    m_current = {};
    m_candidates.clear();
    // setPaths() sets this path only if there is a current address. An old value would let
    // loadRemote() read the servers' copy over a custom configuration.
    m_cachePath.clear();
    m_isCustomDomain = false;
    if (readCandidatesAgain)
        readCandidates();
    setPaths();
    loadLocal();
    loadRemote();
}

// Doesn't call loadLocal(), because the reset before it has already loaded the local file.
void KDomainConfig::restoreDefaults()
{
    readCandidates();
    setPaths();
    loadRemote();
}

#include "moc_KDomainConfig.cpp"
