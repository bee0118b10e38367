#include "platform/download/HttpRequest.h"

#include "platform/download/DownloadThread.h"
#include "platform/download/HttpExchange.h"
#include "platform/download/HttpRules.h"

#include <QPointer>
#include <QSemaphore>

#include <utility>

using namespace std::chrono_literals;

namespace platform {

namespace {

constexpr int MostRedirections = 10;
constexpr qint64 UsualLargestAnswer = 64 * 1024 * 1024;
constexpr auto UsualSilence = 30000ms;

QNetworkRequest cleaned(QNetworkRequest request)
{
    const QList<QByteArray> names = request.rawHeaderList();
    for (const QByteArray& name : names) {
        const QByteArray value = http::headerValue(request.rawHeader(name));
        // The length is set when the body is sent.
        const bool isCounted = name.compare("Content-Length", Qt::CaseInsensitive) == 0;
        request.setRawHeader(name, http::isToken(name) && !isCounted ? value : QByteArray());
    }
    request.setOriginatingObject(nullptr);
    request.setTransferTimeout(0);
    request.setAttribute(QNetworkRequest::RedirectPolicyAttribute, QNetworkRequest::ManualRedirectPolicy);
    request.setAttribute(QNetworkRequest::AutoDeleteReplyOnFinishAttribute, false);
    for (const auto attribute :
         {QNetworkRequest::CookieLoadControlAttribute, QNetworkRequest::CookieSaveControlAttribute,
          QNetworkRequest::AuthenticationReuseAttribute})
        request.setAttribute(attribute, QNetworkRequest::Manual);
    return request;
}

bool isRedirection(const http::Response& response)
{
    const int status = response.statusCode;
    return (status == 301 || status == 302 || status == 303 || status == 307 || status == 308) &&
           !response.header("Location").isEmpty();
}

} // namespace

struct HttpRequest::Private
{
    explicit Private(const QNetworkRequest& request)
        : request(request)
        , silence(request.transferTimeout())
        , policy(
              request
                  .attribute(QNetworkRequest::RedirectPolicyAttribute, QNetworkRequest::ManualRedirectPolicy)
                  .toInt())
    {}

    // Disconnects from the current exchange.
    void leave()
    {
        ++run;
        if (exchange)
            DownloadThread::remove(exchange);
        exchange = nullptr;
    }

    bool begin(const QByteArray& newMethod, const QByteArray& newBody);
    HttpAnswer impossible() const;
    HttpExchange* createExchange(bool isStreamed) const;
    HttpAnswer exchangeNow();
    void exchangeLater(HttpRequest* owner);
    void takeAnswer(HttpRequest* owner, HttpAnswer answer);
    bool isFollowed(const http::Response& response) const
    {
        return policy != QNetworkRequest::ManualRedirectPolicy && isRedirection(response);
    }
    bool isFollowed(const HttpAnswer& answer) const { return answer.isGood() && isFollowed(answer.response); }
    bool prepareNext(HttpAnswer& answer);

    const QNetworkRequest request;
    const std::chrono::milliseconds silence;
    const int policy;
    std::chrono::milliseconds timeout = 0ms;
    qint64 largestAnswer = UsualLargestAnswer;
    bool isCertificateVerified = true;
    bool isStreamed = false;
    std::function<bool(QNetworkRequest&)> mayFollow;

    // The current request, after redirections.
    QNetworkRequest current;
    QByteArray method;
    QByteArray body;
    QDeadlineTimer deadline;
    int redirections = 0;
    HttpExchange* exchange = nullptr;
    int run = 0; // distinguishes late signals of earlier exchanges
};

HttpRequest::HttpRequest(const QNetworkRequest& request, QObject* parent)
    : QObject(parent)
    , d(std::make_unique<Private>(request))
{}

HttpRequest::~HttpRequest()
{
    d->leave();
}

void HttpRequest::setTimeout(std::chrono::milliseconds timeout)
{
    d->timeout = timeout;
}

void HttpRequest::setLargestAnswer(qint64 bytes)
{
    d->largestAnswer = bytes;
}

void HttpRequest::setCertificateVerified(bool isVerified)
{
    d->isCertificateVerified = isVerified;
}

void HttpRequest::setStreamed(bool isStreamed)
{
    d->isStreamed = isStreamed;
}

void HttpRequest::setRedirectCheck(std::function<bool(QNetworkRequest& next)> mayFollow)
{
    d->mayFollow = std::move(mayFollow);
}

void HttpRequest::get()
{
    send("GET");
}

void HttpRequest::head()
{
    send("HEAD");
}

void HttpRequest::post(const QByteArray& body)
{
    send("POST", body);
}

void HttpRequest::send(const QByteArray& method, const QByteArray& body)
{
    if (d->begin(method, body))
        return d->exchangeLater(this);
    QMetaObject::invokeMethod(
        this,
        [this, run = d->run] {
            if (d->run == run)
                Q_EMIT finished(d->impossible());
        },
        Qt::QueuedConnection);
}

HttpAnswer HttpRequest::fetch(const QByteArray& method, const QByteArray& body)
{
    if (!d->begin(method, body))
        return d->impossible();
    HttpAnswer answer;
    do {
        answer = d->exchangeNow();
    } while (d->isFollowed(answer) && d->prepareNext(answer));
    return answer;
}

// Returns false if nothing can be sent.
bool HttpRequest::Private::begin(const QByteArray& newMethod, const QByteArray& newBody)
{
    leave();
    method = newMethod;
    body = newBody;
    current = request;
    if (method == "POST" && !request.hasRawHeader("Content-Type"))
        current.setHeader(QNetworkRequest::ContentTypeHeader, "application/x-www-form-urlencoded");
    redirections = 0;
    deadline = timeout > 0ms ? QDeadlineTimer(timeout) : QDeadlineTimer(QDeadlineTimer::Forever);
    return http::isToken(method) && http::isWebAddress(current.url()) && DownloadThread::isAvailable();
}

HttpAnswer HttpRequest::Private::impossible() const
{
    HttpAnswer answer;
    answer.error = HttpAnswer::NotPossible;
    answer.errorText = "The address or method is invalid, or the program is ending.";
    answer.url = current.url();
    return answer;
}

HttpExchange* HttpRequest::Private::createExchange(bool isStreamed) const
{
    const std::chrono::milliseconds longestSilence = silence > 0ms   ? silence
                                                     : timeout > 0ms ? timeout
                                                                     : UsualSilence;
    return new HttpExchange({cleaned(current), method, body, largestAnswer, longestSilence, deadline,
                             isCertificateVerified, isStreamed});
}

// Neither needs nor runs an event loop.
HttpAnswer HttpRequest::Private::exchangeNow()
{
    HttpAnswer answer;
    QSemaphore isThere;
    exchange = createExchange(false);
    connect(exchange, &HttpExchange::ended, exchange, [&](const HttpAnswer& received) {
        answer = received;
        isThere.release();
    });
    DownloadThread::start(exchange);
    isThere.acquire();
    leave();
    return answer;
}

void HttpRequest::Private::exchangeLater(HttpRequest* owner)
{
    exchange = createExchange(isStreamed);
    const auto ifCurrent = [this, run = ++run](auto function) {
        return [this, run, function](const auto& value) {
            if (this->run == run)
                function(value);
        };
    };
    connect(exchange, &HttpExchange::answered, owner,
            ifCurrent([this, owner](const http::Response& response) {
                if (!isFollowed(response))
                    Q_EMIT owner->answered(response);
            }));
    connect(exchange, &HttpExchange::received, owner,
            ifCurrent([owner](const QByteArray& part) { Q_EMIT owner->received(part); }));
    connect(exchange, &HttpExchange::ended, owner,
            ifCurrent([this, owner](const HttpAnswer& answer) { takeAnswer(owner, answer); }));
    DownloadThread::start(exchange);
}

void HttpRequest::Private::takeAnswer(HttpRequest* owner, HttpAnswer answer)
{
    leave();
    if (isFollowed(answer)) {
        // The check may delete this request or start another one.
        const QPointer<HttpRequest> alive = owner;
        const int before = run;
        const bool isReady = prepareNext(answer);
        if (!alive || run != before)
            return;
        if (isReady)
            return exchangeLater(owner);
    }
    Q_EMIT owner->finished(answer);
}

// Returns whether the redirection may be followed. If not, changes the answer to the error Refused.
bool HttpRequest::Private::prepareNext(HttpAnswer& answer)
{
    const QUrl before = current.url();
    const QUrl target = before.resolved(QUrl::fromEncoded(answer.header("Location")));
    const bool isSameServer = http::isSameServer(before, target);
    const bool isLessSafe = before.scheme() == "https" && target.scheme() != "https";
    answer.error = HttpAnswer::Refused;
    answer.errorText = "The server redirects to an address that isn't allowed.";
    if (++redirections > MostRedirections || !http::isWebAddress(target) || isLessSafe ||
        (policy == QNetworkRequest::SameOriginRedirectPolicy && !isSameServer))
        return false;

    const int status = answer.statusCode();
    const bool isElsewhere = status == 303 || (method == "POST" && (status == 301 || status == 302));
    if (isElsewhere && method != "HEAD") {
        method = "GET";
        body.clear();
        current.setRawHeader("Content-Type", {});
    }
    if (!isSameServer) {
        const QList<QByteArray> names = current.rawHeaderList();
        for (const QByteArray& name : names) {
            if (http::isForOneServer(name))
                current.setRawHeader(name, {});
        }
    }
    current.setUrl(target);
    const auto check = mayFollow; // a copy, because the function may delete its owner
    return !check || check(current);
}

} // namespace platform

#include "moc_HttpRequest.cpp"
