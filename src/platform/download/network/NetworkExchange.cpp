/*
 * Carries out one HTTP request on a download thread and hands the result over in a single `ended`
 * signal. begin() waits for a turn at the server, send() creates the reply and connects its
 * signals, and readHead() and readBody() fill m_answer until finishReply() sorts the outcome.
 * Timeouts, an oversized body and the end of the thread lead to end() too, which drops the reply
 * and ignores later calls. Streamed orders skip the queue and pass a successful body on in parts.
 */
#include "platform/download/network/NetworkExchange.h"

#include "platform/download/HeaderLimit.h"
#include "platform/download/network/DownloadThread.h"
#include "platform/download/network/Replies.h"

#include <QMetaEnum>
#include <QSslError>

#include <utility>

namespace platform {

namespace {

QNetworkRequest requestOf(const http::Request& order)
{
    QNetworkRequest request = requestWithoutCookies(order.url);
    for (const auto& [name, value] : order.headers)
        request.setRawHeader(name, value);
    return request;
}

} // namespace

// Both timers are children of the exchange, so they move with it to the download thread, where
// they are started. The types are registered because signals between threads carry them in queued
// calls.
NetworkExchange::NetworkExchange(const Order& order)
    : m_order(order)
    , m_silence(this)
    , m_deadline(this)
{
    qRegisterMetaType<http::Response>("http::Response");
    qRegisterMetaType<HttpAnswer>("platform::HttpAnswer");
    m_answer.url = order.request.url;
    for (QTimer* timer : {&m_silence, &m_deadline}) {
        timer->setSingleShot(true);
        connect(timer, &QTimer::timeout, this, [this] {
            setNetworkError(QNetworkReply::OperationCanceledError);
            end(HttpAnswer::TimedOut, "The server didn't respond in time.");
        });
    }
}

NetworkExchange::~NetworkExchange()
{
    dropReply(m_reply, this);
    if (m_thread)
        m_thread->leave(this);
}

void NetworkExchange::start()
{
    DownloadThread::start(this, false);
}

void NetworkExchange::remove()
{
    DownloadThread::remove(this);
}

void NetworkExchange::begin(DownloadThread& thread)
{
    // A deadline that never expires reports -1 as its remaining time, which is no interval for a
    // timer. The deadline also runs while the exchange is queued, unlike m_silence, which send()
    // starts.
    if (!m_order.deadline.isForever())
        m_deadline.start(int(m_order.deadline.remainingTime()));
    const auto purpose = m_order.isStreamed ? DownloadThread::ForStream : DownloadThread::ForRequests;
    m_thread = &thread;
    m_network = thread.network(purpose, m_order.isCertificateVerified);
    if (m_order.isStreamed)
        return send();
    // Each network access has connections of its own.
    const QString access = QString::number(quintptr(m_network.get()));
    thread.enter(this, access + ' ' + m_order.request.url.authority(), false, [this] { send(); });
}

// Ends the exchange with an error, because a thread may be waiting for it.
void NetworkExchange::giveUp()
{
    end(HttpAnswer::NotPossible, "The program is ending.");
    m_network.reset();
}

void NetworkExchange::send()
{
    // An exchange that has already ended, for example by its deadline, must not create a reply
    // that end() would no longer drop.
    if (m_hasEnded)
        return;
    const QNetworkRequest request = requestOf(m_order.request);
    if (m_order.method == "HEAD")
        m_reply = m_network->head(request);
    else if (m_order.method == "GET" && m_order.body.isEmpty())
        m_reply = m_network->get(request);
    else
        m_reply = m_network->sendCustomRequest(request, m_order.method, m_order.body);
    limitHeaders(*m_reply);
    m_reply->setReadBufferSize(LargestUnread);
    m_silence.start(m_order.silence);

    connect(m_reply, &QNetworkReply::sslErrors, this, [this](const QList<QSslError>& errors) {
        m_answer.certificateErrors.clear();
        for (const QSslError& error : errors)
            m_answer.certificateErrors << QString::number(error.error()) + ": " + error.errorString();
        if (!m_order.isCertificateVerified)
            m_reply->ignoreSslErrors();
    });
    connect(m_reply, &QNetworkReply::uploadProgress, this, [this](qint64 sent, qint64 total) {
        heard();
        // The system may still be sending buffered data when Qt has handed over the last byte, so
        // the limit grows: a body of 1,000,000 bytes adds 50 seconds.
        if (sent == total)
            m_silence.start(m_order.silence + timeToArrive(total));
    });
    connect(m_reply, &QNetworkReply::metaDataChanged, this, &NetworkExchange::readHead);
    connect(m_reply, &QNetworkReply::readyRead, this, &NetworkExchange::readBody);
    connect(m_reply, &QNetworkReply::finished, this, &NetworkExchange::finishReply);
}

void NetworkExchange::heard()
{
    m_silence.start(m_order.silence);
}

// Called several times for each response, but reads the head only once.
void NetworkExchange::readHead()
{
    const int status = m_reply->attribute(QNetworkRequest::HttpStatusCodeAttribute).toInt();
    if (m_answer.response.statusCode != 0 || status == 0)
        return;
    heard();
    m_answer.response = {status, m_reply->rawHeaderPairs()};
    Q_EMIT answered(m_answer.response);
}

void NetworkExchange::readBody()
{
    readHead();
    // Only a 2xx body is streamed. That of a 404 is collected in m_answer, so that it arrives with
    // `ended`.
    const bool isStreamed = m_order.isStreamed && m_answer.response.statusCode / 100 == 2;
    while (m_reply && m_reply->bytesAvailable() > 0) {
        const QByteArray part = m_reply->read(128 * 1024);
        m_size += part.size();
        if (m_size > m_order.largestAnswer)
            return end(HttpAnswer::TooLarge, "The response is larger than allowed.");
        heard();
        if (isStreamed)
            Q_EMIT received(part);
        else
            m_answer.body += part;
    }
}

void NetworkExchange::finishReply()
{
    // Reads what is left. If that exceeds the limit, end() has already dropped the reply and
    // m_reply is null.
    readBody();
    if (!m_reply)
        return;
    const QNetworkReply::NetworkError error = m_reply->error();
    setNetworkError(error);
    const QString text = errorForLog(*m_reply);
    const int status = m_answer.response.statusCode;
    // A failed certificate check leaves the status at 0 too, so it is tested before the missing
    // connection. With a status, a 404 is Refused, while a 200 that is cut off midway is Broken.
    if (error == QNetworkReply::NoError)
        end(HttpAnswer::NoError, {});
    else if (m_order.isCertificateVerified && !m_answer.certificateErrors.isEmpty())
        end(HttpAnswer::NotTrusted, text + ": " + m_answer.certificateErrors.first().section(": ", 1));
    else if (status == 0)
        end(HttpAnswer::NoConnection, text);
    else
        end(status >= 400 ? HttpAnswer::Refused : HttpAnswer::Broken, text);
}

void NetworkExchange::setNetworkError(QNetworkReply::NetworkError error)
{
    m_answer.networkError = error;
    m_answer.networkErrorName = QMetaEnum::fromType<QNetworkReply::NetworkError>().valueToKey(error);
}

void NetworkExchange::end(HttpAnswer::Error error, const QString& text)
{
    if (std::exchange(m_hasEnded, true))
        return;
    dropReply(m_reply, this);
    if (m_thread)
        m_thread->leave(this);
    m_silence.stop();
    m_deadline.stop();
    m_answer.error = error;
    m_answer.errorText = text;
    // The body of a refusal is kept, but one that may be incomplete is dropped.
    if (error != HttpAnswer::NoError && error != HttpAnswer::Refused)
        m_answer.body.clear();
    Q_EMIT ended(m_answer);
}

} // namespace platform

#include "moc_NetworkExchange.cpp"
