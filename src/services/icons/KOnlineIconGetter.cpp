/*
 * Runs one load at a time for a single file. addCallback() queues tryLoad(), which reports success
 * at once if the cached file is still valid and otherwise asks for the headers. Depending on the
 * status, the cached file is kept or a new one is downloaded under a temporary name, examined and
 * moved into place. succeed() and fail() end a load: they clear m_isLoading, record which step can
 * be repeated, and call the callbacks.
 */
#include "services/icons/KOnlineIconGetter.h"

#include "core/BackgroundTasks.h"
#include "runtime/KxLoggerLite.h"
#include "services/icons/IOnlineIconDomain.h"
#include "services/icons/KOnlineIconCacheInfo.h"
#include "services/icons/KOnlineIconSvgSupportInfoTask.h"
#include "ui/icons/PictureKind.h"

#include <QDateTime>
#include <QFile>
#include <QUuid>

#include <cstdio>

namespace {

// 4 << 20 is 4,194,304; download() sets it as the request's largest size.
constexpr qint64 LargestIcon = 4 << 20;

void logLine(const std::wstring& level, const char* function, const QString& message)
{
    KxLoggerLite::writeMsg(level, L"konlineicon",
                           QString("[KOnlineIconGetter::%1] %2").arg(function, message).toStdWString());
}

PictureKind kindOfFile(const QString& path)
{
    // Judges the content, not the suffix or the headers. A file that can't be opened counts as no
    // image.
    QFile file(path);
    return file.open(QFile::ReadOnly) ? pictureKind(file.readAll()) : PictureKind::None;
}

} // namespace

KOnlineIconGetter::KOnlineIconGetter(const QString& cacheKey, const QUrl& url, const QString& cacheDir,
                                     const IOnlineIconDomain& domain, INetworkManager* network)
    : m_cacheKey(cacheKey)
    , m_url(url)
    , m_cacheDir(cacheDir)
    , m_domain(domain)
    , m_network(network)
{}

KOnlineIconGetter::~KOnlineIconGetter() = default;

void KOnlineIconGetter::addCallback(QObject* receiver, const IOnlineIconResLoader::Callback& callback)
{
    // A receiver is entered once and keeps its first callback, but a repeated call still starts a
    // check.
    const bool isKnown = std::any_of(m_callbacks.cbegin(), m_callbacks.cend(),
                                     [receiver](const auto& known) { return known.first == receiver; });
    if (!isKnown)
        m_callbacks.append({receiver, callback});
    // Several calls before the event loop runs queue a single tryLoad(), as the exchange returns
    // true from the second one on. Because it is queued, the callback doesn't run inside
    // addCallback().
    if (!std::exchange(m_isWaiting, true))
        QMetaObject::invokeMethod(this, &KOnlineIconGetter::tryLoad, Qt::QueuedConnection);
}

void KOnlineIconGetter::tryLoad()
{
    // Cleared before the early returns, or later calls of addCallback() could no longer queue a
    // load.
    m_isWaiting = false;
    // All callbacks get the result of the running load.
    if (m_isLoading)
        return;
    if (checkCacheValidate())
        return notifyResult({true});
    if (!m_network)
        return logLine(KxLoggerLite::Error(), "tryLoad", "network manager is null");
    checkHeader();
}

bool KOnlineIconGetter::checkCacheValidate() const
{
    // The stored information can outlast a deleted file, so both are checked. A missing expireTime
    // reads as 0, which is in the past.
    return hasFile() &&
           QDateTime::currentSecsSinceEpoch() < loadCacheInfo(m_cacheKey).value("expireTime").toUInt();
}

void KOnlineIconGetter::checkHeader()
{
    std::unique_ptr<INetworkRequest> request = m_network->createHeaderRequest(m_url);
    m_isLoading = request != nullptr;
    if (!request)
        return logLine(KxLoggerLite::Error(), "checkHeader", "create check request failed");
    // With the Etag of the cached file, the server can answer 304 instead of 200 if the file is
    // unchanged.
    request->setRawHeaders({{"If-None-Match", loadCacheInfo(m_cacheKey).value("Etag").toString()}});
    m_checkId = m_network->sendHeaderRequest(std::move(request), [this](INetworkReply* reply) {
        if (reply && reply->requestId() == m_checkId)
            onCheckHeaderFinished(*reply);
        else
            logLine(KxLoggerLite::Error(), "onCheckHeaderFinished", "network reply is null");
    });
}

void KOnlineIconGetter::onCheckHeaderFinished(const INetworkReply& reply)
{
    constexpr int Good = 200;
    constexpr int NotModified = 304;
    const int status = reply.statusCode();
    logLine(KxLoggerLite::Info(), "onCheckHeaderFinished",
            QString("check header finished, code:%1").arg(status));
    // The Etag is sent even if the file has been deleted. A 304 then has nothing to keep, and the
    // next branch downloads the file again.
    if (status == NotModified && hasFile()) {
        updateCacheInfo(reply.headers(), false);
        succeed();
    } else if (status == Good || status == NotModified) {
        download();
    } else {
        // Not logged as an error, because an icon needn't have a dark image, and the user may be offline.
        logLine(
            KxLoggerLite::Warning(), "onCheckHeaderFinished",
            QString("check header error, status code:%1, errorType:%2").arg(status).arg(reply.errorType()));
        fail(Step::CheckHeader, IOnlineIconResult::NotOffered, QString::number(status));
    }
}

void KOnlineIconGetter::download()
{
    std::unique_ptr<INetworkDownloadRequest> request = m_network->createDownloadRequest(m_url);
    m_isLoading = request != nullptr;
    if (!request)
        return;
    // The name is 32 random hexadecimal digits and the key, without a suffix. hasFile() therefore
    // never takes a partial download for the cached file.
    m_temporaryPrefix = QUuid::createUuid().toString(QUuid::Id128);
    request->setSaveDir(m_cacheDir);
    request->setFileName(m_temporaryPrefix + m_cacheKey);
    request->setLargestSize(LargestIcon);
    m_downloadId = m_network->startDownload(std::move(request));
}

void KOnlineIconGetter::onDownloadFinished(INetworkDownloadReply* reply)
{
    // A reply with another id doesn't belong to the latest download of this object.
    if (!reply || reply->requestId() != m_downloadId)
        return;
    if (reply->isSuccess())
        return replaceFile(reply->headers());
    NetworkErrorInfo error;
    reply->errorInfo(error);
    logLine(KxLoggerLite::Error(), "onDownloadFinished",
            QString("download error, error type:%1, error detail:%2, error message:%3")
                .arg(error.type)
                .arg(error.detail)
                .arg(error.message));
    fail(Step::Download, IOnlineIconResult::NotDownloaded, error.message);
}

void KOnlineIconGetter::replaceFile(const NetworkHeaders& headers)
{
    const QString path = temporaryPath();
    if (!QFile::exists(path))
        return fail(Step::None, IOnlineIconResult::FileMissing, path);
    // Examined before the rename, so that an unusable response leaves the earlier file in place.
    const PictureKind kind = kindOfFile(path);
    // The login page of a public network replaces every response.
    if (kind == PictureKind::None) {
        QFile::remove(path);
        logLine(KxLoggerLite::Error(), "onDownloadFinished", "the server's response isn't an image");
        return fail(Step::Download, IOnlineIconResult::NotDownloaded, "The response isn't an image.");
    }
    // Replaces the earlier file atomically, which QFile can't do.
    if (std::rename(QFile::encodeName(path), QFile::encodeName(cachePath(kind))) != 0) {
        QFile::remove(path);
        return fail(Step::None, IOnlineIconResult::FileNotReplaceable, path);
    }
    // If the image has changed from svg to png, the old .svg would otherwise remain and could be
    // found before the new .png. Removing it after the rename means that there is a usable file
    // throughout.
    QFile::remove(cachePath(kind == PictureKind::Svg ? PictureKind::Bitmap : PictureKind::Svg));
    // Follows the rename, so that the stored Etag never describes a file that couldn't be put in
    // place.
    updateCacheInfo(headers, true);
    auto* const task = new KOnlineIconSvgSupportInfoTask(m_cacheKey, cachePath(kind));
    // Connected before the task starts, so that its signal can't be missed. Until then m_isLoading
    // stays set, which keeps a second load from starting. If the task can't be started, success is
    // reported directly, because the file is already in place.
    connect(task, &corvane::KAsyncTask::signalRunComplete, this, &KOnlineIconGetter::succeed);
    if (!corvane::runInBackground(task))
        succeed();
}

// Stores the server's information about the file. The Etag belongs to the file, so it only changes with it.
// If the file may not be cached, the Etag is still used to check it.
void KOnlineIconGetter::updateCacheInfo(const NetworkHeaders& headers, bool isNewFile)
{
    // Starts from the stored map, so that its other entries survive, such as the Etag after a 304.
    KOnlineIconCacheInfo info = loadCacheInfo(m_cacheKey);
    info["expireTime"] = cacheExpireTime(headers);
    if (isNewFile)
        info["Etag"] = headers.value("Etag").toString();
    saveCacheInfo(m_cacheKey, info);
}

void KOnlineIconGetter::retry()
{
    // With a limit of 3, the counts 0, 1 and 2 pass and a fourth repetition is ignored. Step::None
    // covers both success and failures with local files, which aren't repeated here.
    if (m_isLoading || m_failedStep == Step::None || m_retryCount >= m_domain.maxRetryCount())
        return;
    ++m_retryCount;
    if (m_failedStep == Step::CheckHeader)
        checkHeader();
    else
        download();
}

void KOnlineIconGetter::succeed()
{
    // The state is settled before the callbacks run, so that they find the load finished.
    m_isLoading = false;
    m_failedStep = Step::None;
    notifyResult({true});
}

// Reports the failure. If step is set, retry() repeats it when the network is available again.
void KOnlineIconGetter::fail(Step step, IOnlineIconResult::ErrorType type, const QString& detail)
{
    m_isLoading = false;
    m_failedStep = step;
    notifyResult({false, type, detail});
}

void KOnlineIconGetter::notifyResult(const IOnlineIconResult& result)
{
    // Copied, because receivers may load more files.
    const auto callbacks = m_callbacks;
    for (const auto& [receiver, callback] : callbacks) {
        // The pointer becomes null when the receiver is deleted, even if an earlier callback in
        // this loop does that.
        if (receiver && callback)
            callback(m_cacheKey, result);
    }
}

bool KOnlineIconGetter::hasFile() const
{
    return QFile::exists(cachePath(PictureKind::Svg)) || QFile::exists(cachePath(PictureKind::Bitmap));
}

// Returns the path of the cached file. Icons use only these two suffixes, whatever the address has.
QString KOnlineIconGetter::cachePath(PictureKind kind) const
{
    // PictureKind::None would also give ".png", so replaceFile() rules it out first.
    return m_cacheDir + '/' + m_cacheKey + (kind == PictureKind::Svg ? ".svg" : ".png");
}

QString KOnlineIconGetter::temporaryPath() const
{
    // Must match the folder and file name that download() gives to the request.
    return m_cacheDir + '/' + m_temporaryPrefix + m_cacheKey;
}

#include "moc_KOnlineIconGetter.cpp"
