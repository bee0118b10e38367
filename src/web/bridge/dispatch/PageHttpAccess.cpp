#include "web/bridge/dispatch/PageHttpAccess.h"

#include "platform/download/HeaderLimit.h"
#include "platform/krt/product.h"
#include "plugins/channel/PayloadCodecs.h"
#include "web/bridge/dispatch/PageLimits.h"
#include "web/bridge/dispatch/PageRequests.h"
#include "web/bridge/dispatch/PageTurns.h"

#include <QPointer>
#include <QTimer>
#include <QUrl>

namespace {

// A longer reply could use up the program's memory.
constexpr int LargestBody = 64 << 20;
// The part of a reply that may wait until the program reads it. Without a limit, a fast server could use up
// the memory while the program is busy. If a server sends single bytes, Qt needs minutes to read a megabyte.
constexpr qint64 LargestUnread = 64 << 10;

int statusOf(const QNetworkReply& reply)
{
    return reply.attribute(QNetworkRequest::HttpStatusCodeAttribute).toInt();
}

} // namespace

struct PageHttpAccess::Private
{
    QTimer timer;
    QPointer<QNetworkReply> reply;
    QString callback;
    QUrl page;
    QUrl stranger;
    QByteArray body;
    QNetworkReply::NetworkError error = QNetworkReply::NoError;
    int statusCode = 0;
    bool isTimeout = false;
    bool isReported = false;
};

PageHttpAccess::PageHttpAccess(QNetworkReply* reply, const QString& callback, int timeout)
    : d(std::make_unique<Private>())
{
    d->reply = reply;
    d->callback = callback;
    d->timer.setSingleShot(true);
    d->timer.setInterval(timeout);
    connect(&d->timer, &QTimer::timeout, this, [this] {
        d->isTimeout = true;
        finish();
    });
    if (!reply)
        return;
    platform::limitHeaders(*reply);
    reply->setReadBufferSize(LargestUnread);
    if (krt::product::isHttpsSecurityBypass())
        reply->ignoreSslErrors();
    connect(reply, &QNetworkReply::readyRead, this, [this] {
        if (!readBody())
            finish();
    });
    // Failed replies also emit this signal, with their body.
    connect(reply, &QNetworkReply::finished, this, [this] {
        d->error = d->reply->error();
        finish();
    });
}

PageHttpAccess::~PageHttpAccess()
{
    if (!d->reply)
        return;
    d->reply->disconnect(this);
    if (d->reply->isRunning())
        d->reply->abort();
    d->reply->deleteLater();
}

int PageHttpAccess::largestBody() const
{
    return d->stranger.isEmpty() ? LargestBody : corvane::limits::LargestReply;
}

// Reads what has arrived of the body. Returns false if the body is too long.
bool PageHttpAccess::readBody()
{
    d->body += d->reply->readAll();
    if (d->body.size() <= largestBody())
        return true;
    d->body.clear();
    d->error = QNetworkReply::OperationCanceledError;
    return false;
}

// Unpacks a body that the server has sent packed although the request refused that. Qt unpacks only replies
// to its own requests for packed ones.
void PageHttpAccess::unpackBody()
{
    const bool isPacked = d->reply->request().hasRawHeader("Accept-Encoding") &&
                          d->reply->rawHeader("Content-Encoding").trimmed().toLower() == "gzip";
    QByteArray unpacked;
    if (!isPacked || d->body.isEmpty())
        return;
    const bool isFine = kpluginchannel::zlibUncompress(d->body, unpacked, largestBody());
    d->body = isFine ? unpacked : QByteArray();
    if (!isFine)
        d->error = QNetworkReply::UnknownContentError;
}

void PageHttpAccess::finish()
{
    if (std::exchange(d->isReported, true))
        return;
    disconnectSlot();
    // Reading a reply can take as long as a call, and a packed one of a few KB can be as large as any other.
    corvane::PageTurns* const turns = d->stranger.isEmpty() ? nullptr : corvane::PageTurns::instance();
    if (turns)
        turns->run(this, 0, [this] { report(); });
    else
        report();
}

void PageHttpAccess::report()
{
    const bool hasAnswer = d->reply && !d->isTimeout;
    if (hasAnswer && corvane::mayRead(d->stranger, *d->reply)) {
        d->statusCode = statusOf(*d->reply);
        if (readBody())
            unpackBody();
    } else {
        d->body.clear();
        // The page doesn't even get the status.
        if (hasAnswer && statusOf(*d->reply) != 0)
            d->error = QNetworkReply::ContentAccessDenied;
    }
    notify();
}

void PageHttpAccess::disconnectSlot()
{
    d->timer.stop();
    if (d->reply)
        d->reply->disconnect(this);
}

void PageHttpAccess::startTimer()
{
    if (!d->isReported && d->timer.interval() > 0)
        d->timer.start();
}

bool PageHttpAccess::stopTimer()
{
    const bool isRunning = d->timer.isActive();
    d->timer.stop();
    return isRunning;
}

const QString& PageHttpAccess::callback() const
{
    return d->callback;
}

QUrl PageHttpAccess::page() const
{
    return d->page;
}

void PageHttpAccess::setPage(const QUrl& page)
{
    d->page = page;
}

void PageHttpAccess::setStranger(const QUrl& page)
{
    d->stranger = page;
}

const QByteArray& PageHttpAccess::rawResult() const
{
    return d->body;
}

QString PageHttpAccess::result() const
{
    return QString::fromUtf8(d->body);
}

bool PageHttpAccess::isTimeout() const
{
    return d->isTimeout;
}

bool PageHttpAccess::isNetworkError() const
{
    return d->error != QNetworkReply::NoError;
}

QNetworkReply::NetworkError PageHttpAccess::networkErrorCode() const
{
    return d->error;
}

int PageHttpAccess::statusCode() const
{
    return d->statusCode;
}

QPointer<QNetworkReply> PageHttpAccess::getNetworkReplayObject() const
{
    return d->reply;
}

#include "moc_PageHttpAccess.cpp"
