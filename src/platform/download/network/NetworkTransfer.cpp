/*
 * Downloads to a file or to memory, posts, uploads or fetches a head, on a download thread.
 * begin() queues for the server, send() creates a reply, readHead() and readBody() store what
 * arrives, and finishReply() chooses between success, failure, a redirection and another try.
 * m_version decides whether a broken transfer can be resumed: if it is set, loseConnection() keeps
 * the data and sends a new request from m_received on. Every outcome reported with `ended` passes
 * through stop() first, which silences the reply and the timers.
 */
#include "platform/download/network/NetworkTransfer.h"

#include "platform/download/HeaderLimit.h"
#include "platform/download/HttpRules.h"
#include "platform/download/network/Replies.h"

#include <QFileInfo>
#include <QNetworkReply>
#include <QSslError>

#include <algorithm>
#include <cerrno>
#include <cstring>

#include <fcntl.h>
#include <sys/stat.h>
#include <unistd.h>

using namespace std::chrono_literals;

namespace {

constexpr auto PauseBeforeNextTry = 500ms;
constexpr int ProgressInterval = 50; // in milliseconds
constexpr int MostRedirections = 10;
constexpr int MostNewStarts = 3;
constexpr qint64 MostInMemory = 1 << 30; // a byte array can be at most twice as large

// Call this directly after the failed system call, because later calls can overwrite errno.
QString systemError()
{
    return QString::fromLocal8Bit(std::strerror(errno));
}

bool isGood(int status)
{
    return status >= 200 && status < 300;
}

// Returns the position at which the part begins, from a header such as "bytes 100-199/200".
qint64 startOfPart(const http::Response& response)
{
    const QByteArray range = response.header("Content-Range");
    bool isNumber = false;
    const qint64 start = range.mid(6, range.indexOf('-') - 6).toLongLong(&isNumber);
    return range.startsWith("bytes ") && isNumber ? start : -1;
}

// Returns the file's tag. Weak tags are ignored: they can stay the same when bytes change, and parts of two
// versions would be combined.
QByteArray versionOf(const http::Response& response)
{
    const QByteArray tag = response.header("ETag");
    return !tag.isEmpty() && !tag.startsWith("W/") ? tag : response.header("Last-Modified");
}

} // namespace

NetworkTransfer::NetworkTransfer(const KDownloadParams& params, const Limits& limits)
    : m_params(params)
    , m_limits(limits)
    , m_longestAnswer(limits.answer.value_or(params.m_savePath.isEmpty() ? 30s : 5min))
    , m_url(params.m_url)
    , m_operation(params.m_operation)
    , m_silence(this)
    , m_pause(this)
    , m_upload(this)
{
    qRegisterMetaType<Result>("Transfer::Result");
    m_silence.setSingleShot(true);
    // Silence after data has flowed counts as a lost connection, which may be resumed. If it comes
    // before any data, or while attempts to resume bring nothing, the transfer fails.
    connect(&m_silence, &QTimer::timeout, this, [this] {
        const QString description = "The server has stopped responding.";
        if (m_isMoving)
            loseConnection(KDownloadErrorInfo::TimedOut, description);
        else
            fail(KDownloadErrorInfo::TimedOut, description);
    });
    m_pause.setSingleShot(true);
    connect(&m_pause, &QTimer::timeout, this, &NetworkTransfer::send);
}

NetworkTransfer::~NetworkTransfer()
{
    stop();
}

void NetworkTransfer::start()
{
    DownloadThread::start(this, !m_params.m_savePath.isEmpty() || !m_params.m_uploadFilePath.isEmpty());
}

void NetworkTransfer::remove()
{
    DownloadThread::remove(this);
}

void NetworkTransfer::begin(DownloadThread& thread)
{
    m_thread = &thread;
    if (!http::isWebAddress(m_url))
        return fail(KDownloadErrorInfo::NotPossible, "The address isn't http or https.");
    if (m_operation == KDownloadParams::Upload) {
        m_upload.setFileName(m_params.m_uploadFilePath);
        // Opening a pipe could block forever, and transfers with a file share this thread.
        if (m_upload.exists() && !QFileInfo(m_upload).isFile())
            return fail(KDownloadErrorInfo::CannotRead, "The file to upload isn't a regular file.");
        if (!m_upload.open(QFile::ReadOnly))
            return fail(KDownloadErrorInfo::CannotRead, m_upload.errorString());
    }
    waitForTurn();
}

// Removes the unfinished file, because the program is ending.
void NetworkTransfer::giveUp()
{
    m_network.reset();
    m_file.reset();
}

void NetworkTransfer::waitForTurn()
{
    const QString server = m_url.authority() + (m_params.m_isCertificateVerified ? "" : " unverified");
    // The timeout starts when the turn comes, so waiting behind other transfers doesn't count.
    m_thread->enter(this, server, m_params.m_priority == KDownloadParams::High, [this] {
        m_silence.start(m_longestAnswer);
        send();
    });
}

void NetworkTransfer::send()
{
    // Runs for the first request, after redirections and for each retry. The earlier reply has
    // been dropped by then, and m_network keeps the access alive for the new one.
    m_network = m_thread->network(DownloadThread::ForTransfers, m_params.m_isCertificateVerified);
    if (m_operation == KDownloadParams::Post)
        m_reply = m_network->post(request(), m_params.m_uploadData);
    else if (m_operation == KDownloadParams::Upload)
        m_reply = m_network->put(request(), &m_upload);
    else if (m_operation == KDownloadParams::Head)
        m_reply = m_network->head(request());
    else
        m_reply = m_network->get(request());
    platform::limitHeaders(*m_reply);
    m_hasHead = false;
    m_certificateError.clear();

    connect(m_reply, &QNetworkReply::sslErrors, this, [this](const QList<QSslError>& errors) {
        if (m_params.m_isCertificateVerified)
            m_certificateError = errors.first().errorString();
        else
            m_reply->ignoreSslErrors();
    });
    connect(m_reply, &QNetworkReply::uploadProgress, this, [this](qint64 sent, qint64 total) {
        if (sent <= 0)
            return;
        heard();
        // The server must begin its response within the timeout from now on.
        if (sent == total && !m_hasHead)
            m_silence.start(m_longestAnswer + platform::timeToArrive(total));
        if (m_operation == KDownloadParams::Upload)
            reportProgress(total, sent);
    });
    connect(m_reply, &QNetworkReply::metaDataChanged, this, &NetworkTransfer::readHead);
    connect(m_reply, &QNetworkReply::readyRead, this, &NetworkTransfer::readBody);
    connect(m_reply, &QNetworkReply::finished, this, &NetworkTransfer::finishReply);
}

QNetworkRequest NetworkTransfer::request() const
{
    QNetworkRequest request = platform::requestWithoutCookies(m_url);
    if (m_operation == KDownloadParams::Post)
        request.setHeader(QNetworkRequest::ContentTypeHeader, "application/x-www-form-urlencoded");
    // Files are requested uncompressed, so that an interrupted transfer can be resumed.
    if (!m_params.m_savePath.isEmpty())
        request.setRawHeader("Accept-Encoding", "identity");
    for (const auto& [name, value] : m_params.m_headers) {
        // The length is set when the body is sent.
        const bool isCounted = name.compare("Content-Length", Qt::CaseInsensitive) == 0;
        if (!isCounted && (m_isAtHome || !http::isForOneServer(name)))
            request.setRawHeader(name, value);
    }
    // With 1000 bytes stored, this asks for "bytes=1000-". If-Range makes the server send the
    // whole new file with status 200 if its version is no longer m_version, so that parts of two
    // versions aren't joined.
    if (!m_version.isEmpty()) {
        request.setRawHeader("Range", "bytes=" + QByteArray::number(m_received) + '-');
        request.setRawHeader("If-Range", m_version);
    }
    return request;
}

// Called several times for each response, but reads the head only once.
void NetworkTransfer::readHead()
{
    const int status = m_reply->attribute(QNetworkRequest::HttpStatusCodeAttribute).toInt();
    if (m_hasHead || status == 0)
        return;
    m_hasHead = true;
    m_response = {status, m_reply->rawHeaderPairs()};
    // For a resumed transfer, only new data restarts the timeout.
    if (m_version.isEmpty())
        heard();
    if (!isGood(status))
        return;
    // The rest is simply appended: m_received, m_total and the open file stay as they are.
    if (!m_version.isEmpty() && isRest())
        return;
    // A wireless network may send its own page until the user signs in there.
    if (!m_version.isEmpty() && versionOf(m_response).isEmpty())
        return loseConnection(KDownloadErrorInfo::Broken, "The server hasn't sent the rest of the file.");
    // The file may start over three times; the fourth change ends the transfer.
    if (!m_version.isEmpty() && ++m_newStarts > MostNewStarts)
        return fail(KDownloadErrorInfo::Broken, "The file on the server has changed during each attempt.");
    startFile();
}

// Returns whether the response continues exactly where the last one has ended.
bool NetworkTransfer::isRest() const
{
    const QByteArray version = versionOf(m_response);
    return m_response.statusCode == 206 && startOfPart(m_response) == m_received &&
           (version.isEmpty() || version == m_version);
}

void NetworkTransfer::startFile()
{
    // Must come before m_version is cleared, because a set version shows that this was a request
    // for the rest. Without one, a 206 is accepted as a normal response.
    if (!m_version.isEmpty() && m_response.statusCode == 206)
        return fail(KDownloadErrorInfo::Broken, "The server has sent the wrong part of the file.");
    m_received = 0;
    m_data.clear();
    m_version.clear();
    const bool hasBody = m_operation != KDownloadParams::Head;
    // The length in the response to a HEAD request describes a body that never comes, and would
    // make finishReply() take the response for incomplete. 0 also stands for an unknown size.
    m_total = hasBody ? m_reply->header(QNetworkRequest::ContentLengthHeader).toLongLong() : 0;
    m_modified = m_reply->header(QNetworkRequest::LastModifiedHeader).toDateTime();
    const bool isFetched = m_operation == KDownloadParams::Get || m_operation == KDownloadParams::Download;
    // Resuming needs a server that accepts byte ranges and a body that isn't compressed, because
    // m_received counts the bytes as read and serves as the offset in the file.
    if (isFetched && m_params.m_isRetryEnabled && m_response.statusCode == 200 &&
        m_response.header("Accept-Ranges") == "bytes" && m_response.header("Content-Encoding").isEmpty())
        m_version = versionOf(m_response);

    if (!m_params.m_savePath.isEmpty() && !openFile())
        fail(KDownloadErrorInfo::CannotWrite, systemError());
}

bool NetworkTransfer::openFile()
{
    using platform::UnfinishedFile;
    // The file starts over. Truncating doesn't move the write position, so without the seek the
    // new data would follow a gap of zeros.
    if (m_file)
        return ::ftruncate(m_file->descriptor(), 0) == 0 && ::lseek(m_file->descriptor(), 0, SEEK_SET) == 0;
    m_file = std::make_unique<UnfinishedFile>(m_params.m_savePath, UnfinishedFile::Others::PassBy);
    return m_file->isOpen();
}

void NetworkTransfer::readBody()
{
    readHead();
    // readHead() may have failed the transfer or lost the connection, which drops the reply.
    if (!m_reply)
        return;
    char part[128 * 1024];
    for (qint64 size = 0; (size = m_reply->read(part, sizeof part)) > 0;) {
        // The body of an error or redirection is read but discarded, so it reaches neither the
        // file nor the count.
        if (!isGood(m_response.statusCode))
            continue;
        if (m_params.m_largestSize > 0 && m_received + size > m_params.m_largestSize)
            return fail(KDownloadErrorInfo::CannotWrite, "The file is larger than allowed.");
        if (m_file && !writeToFile(part, size))
            return fail(KDownloadErrorInfo::CannotWrite, systemError());
        if (!m_file && m_data.size() + size > MostInMemory)
            return fail(KDownloadErrorInfo::CannotWrite, "The response is too large for memory.");
        if (!m_file)
            m_data.append(part, int(size));
        // Counted only after the data is stored, because a resumed request starts at this offset.
        m_received += size;
        heard();
    }
    if (m_operation != KDownloadParams::Upload && isGood(m_response.statusCode))
        reportProgress(m_total, m_received);
}

bool NetworkTransfer::writeToFile(const char* data, qint64 size)
{
    for (qint64 done = 0; done < size;) {
        const ssize_t count = ::write(m_file->descriptor(), data + done, size_t(size - done));
        if (count <= 0 && errno != EINTR)
            return false;
        // An interrupted write returns -1, counts as 0 bytes here and is repeated.
        done += std::max<ssize_t>(count, 0);
    }
    // Starts writing to the disk while data arrives, so that finishing the file is quick.
    constexpr qint64 step = 16 * 1024 * 1024;
    // True when this part crosses a multiple of 16 MiB (16,777,216): from 16,700,000, a part of
    // 131,072 bytes leads to 16,831,072, and the quotient goes from 0 to 1.
    if (m_received / step != (m_received + size) / step)
        ::sync_file_range(m_file->descriptor(), 0, 0, SYNC_FILE_RANGE_WRITE);
    return true;
}

bool NetworkTransfer::finishFile()
{
    if (m_modified.isValid()) {
        // The access time becomes the current time and the modification time that of the server.
        // If this fails, the download still counts; only finish() decides.
        const timespec times[2] = {{0, UTIME_NOW}, {m_modified.toSecsSinceEpoch(), 0}};
        ::futimens(m_file->descriptor(), times);
    }
    return m_file->finish();
}

void NetworkTransfer::finishReply()
{
    readBody();
    if (!m_reply)
        return;
    const QNetworkReply::NetworkError error = m_reply->error();
    const QString description = platform::errorForLog(*m_reply);
    const QUrl target = m_reply->attribute(QNetworkRequest::RedirectionTargetAttribute).toUrl();
    // With a known size, the count decides even if the connection ended with an error after the
    // last byte. The count spans resumed requests: 600 bytes and then 400 make 1000 of 1000 whole.
    const bool isWhole = m_total > 0 ? m_received == m_total : error == QNetworkReply::NoError;
    platform::dropReply(m_reply, this);

    // If a server has begun to send the file, a redirection or 503 usually isn't its own, but the network's.
    const int kind = m_response.statusCode / 100;
    // During a resumed transfer, a 302 or 503 therefore leads to another try, while a 404 ends it.
    const bool isFromServer = m_hasHead && (m_version.isEmpty() || kind == 2 || kind == 4);
    if (isFromServer && !target.isEmpty())
        follow(m_url.resolved(target));
    else if (isFromServer && !isGood(m_response.statusCode))
        fail(KDownloadErrorInfo::Refused, description);
    else if (isFromServer && isWhole)
        succeed();
    else if (!m_certificateError.isEmpty())
        loseConnection(KDownloadErrorInfo::NotTrusted, description + ": " + m_certificateError);
    else
        loseConnection(m_hasHead ? KDownloadErrorInfo::Broken : KDownloadErrorInfo::NoConnection,
                       description);
}

// Resumes the transfer when there is a connection again. If that isn't possible, or no more data arrives
// within the timeout, the transfer fails.
void NetworkTransfer::loseConnection(KDownloadErrorInfo::Code code, const QString& description)
{
    if (m_version.isEmpty())
        return fail(code, description);
    // The place in the queue is kept during the pause, as are the file and m_received.
    platform::dropReply(m_reply, this);
    // Only the first loss after new data restarts the timeout. Later failed attempts leave it
    // running, so that it ends a series of tries that bring nothing.
    if (std::exchange(m_isMoving, false)) {
        m_silence.start(m_limits.silence);
        Q_EMIT moving(false);
    }
    m_pause.start(PauseBeforeNextTry);
}

void NetworkTransfer::follow(const QUrl& target)
{
    const bool isLessSafe = m_url.scheme() == "https" && target.scheme() != "https";
    if (++m_redirections > MostRedirections || !http::isWebAddress(target) || isLessSafe)
        return fail(KDownloadErrorInfo::Refused, "The server redirects to an address that isn't allowed.");
    // Compared before m_url changes. Once the transfer has left its first server, this stays false
    // even if it is sent back, and request() omits the headers meant for one server.
    m_isAtHome = m_isAtHome && http::isSameServer(m_url, target);
    m_url = target;
    // After a redirection, an upload must be repeated: only the new server stores it.
    const int status = m_response.statusCode;
    const bool isPost = m_operation == KDownloadParams::Post;
    // A POST answered with 302 continues as a GET without its data, while 307 repeats the POST. A
    // 303 turns an upload into a GET as well.
    if ((status == 303 && m_operation != KDownloadParams::Head) ||
        (isPost && (status == 301 || status == 302)))
        m_operation = KDownloadParams::Get;
    // The last request has read the file, so the next must begin at its start again.
    if (m_upload.isOpen())
        m_upload.seek(0);
    m_silence.stop();
    // The new address may belong to another server, so the transfer gives up its place and queues
    // again without a running timeout.
    m_thread->leave(this);
    waitForTurn();
}

void NetworkTransfer::succeed()
{
    // The file is finished before success is reported, because this step can fail too.
    if (m_file && !finishFile())
        return fail(KDownloadErrorInfo::CannotWrite, systemError());
    stop();
    Result result{{}, m_response, m_data, {}};
    // Uses the original operation, because a redirection may have changed m_operation to Get.
    if (m_file)
        result.text = m_params.m_savePath;
    else if (m_params.m_operation == KDownloadParams::Upload)
        result.text = QString::fromUtf8(m_data);
    Q_EMIT ended(result);
}

// Stops first, so that the reply can't deliver more data once the file is gone. The error carries
// the address that was first requested, not that of a redirection.
void NetworkTransfer::fail(KDownloadErrorInfo::Code code, const QString& description)
{
    stop();
    m_file.reset();
    Q_EMIT ended({{code, m_response.statusCode, m_received, m_total, description, m_params.m_url},
                  m_response,
                  {},
                  {}});
}

void NetworkTransfer::stop()
{
    platform::dropReply(m_reply, this);
    m_silence.stop();
    m_pause.stop();
    if (m_thread)
        m_thread->leave(this);
}

void NetworkTransfer::heard()
{
    m_silence.start(m_limits.silence);
    if (!std::exchange(m_isMoving, true))
        Q_EMIT moving(true);
}

void NetworkTransfer::reportProgress(qint64 total, qint64 done)
{
    // Reports at most about every 50 ms, but the final state is never held back: 600 of 1000 may
    // be skipped, 1000 of 1000 isn't.
    if (done != total && m_lastProgress.isValid() && !m_lastProgress.hasExpired(ProgressInterval))
        return;
    m_lastProgress.start();
    Q_EMIT advanced(total, done);
}

#include "moc_NetworkTransfer.cpp"
