#include "platform/download/HttpRequest.h"

#include "platform/download/HttpRules.h"
#include "platform/download/NetworkLibrary.h"

#include <QPointer>
#include <QSemaphore>

#include <algorithm>
#include <utility>

using namespace std::chrono_literals;

namespace platform {

namespace {

constexpr int MostRedirections = 10;
constexpr qint64 UsualLargestAnswer = 64 * 1024 * 1024;
constexpr auto UsualSilence = 30000ms;

http::Request cleaned(const http::Request& request)
{
    http::Request result = request;
    result.headers.clear();
    for (const auto& [name, value] : request.headers) {
        // The length is set when the body is sent.
        const bool isCounted = name.compare("Content-Length", Qt::CaseInsensitive) == 0;
        if (http::isToken(name) && !isCounted)
            result.setHeader(name, http::headerValue(value));
    }
    return result;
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
    explicit Private(const http::Request& request)
        : request(request)
    {}

    // Disconnects from the current exchange.
    void leave()
    {
        ++run;
        if (exchange)
            exchange->remove();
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
        return request.redirections != http::Request::NotFollowed && isRedirection(response);
    }
    bool isFollowed(const HttpAnswer& answer) const { return answer.isGood() && isFollowed(answer.response); }
    bool prepareNext(HttpAnswer& answer);

    const http::Request request;
    std::chrono::milliseconds timeout = 0ms;
    qint64 largestAnswer = UsualLargestAnswer;
    bool isCertificateVerified = true;
    bool isStreamed = false;
    std::function<bool(http::Request&)> mayFollow;

    // The current request, after redirections.
    http::Request current;
    QByteArray method;
    QByteArray body;
    QDeadlineTimer deadline;
    int redirections = 0;
    HttpExchange* exchange = nullptr;
    int run = 0; // distinguishes late signals of earlier exchanges
};

HttpRequest::HttpRequest(const http::Request& request, QObject* parent)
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

void HttpRequest::setRedirectCheck(std::function<bool(http::Request& next)> mayFollow)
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
    if (method == "POST" && request.header("Content-Type").isNull())
        current.setHeader("Content-Type", "application/x-www-form-urlencoded");
    redirections = 0;
    deadline = timeout > 0ms ? QDeadlineTimer(timeout) : QDeadlineTimer(QDeadlineTimer::Forever);
    return http::isToken(method) && http::isWebAddress(current.url) && http::canSend();
}

HttpAnswer HttpRequest::Private::impossible() const
{
    HttpAnswer answer;
    answer.error = HttpAnswer::NotPossible;
    answer.errorText = "The address or method is invalid, or the program is ending.";
    answer.url = current.url;
    return answer;
}

HttpExchange* HttpRequest::Private::createExchange(bool isStreamed) const
{
    const std::chrono::milliseconds longestSilence = request.longestSilence > 0ms ? request.longestSilence
                                                     : timeout > 0ms              ? timeout
                                                                                  : UsualSilence;
    return network::createExchange({cleaned(current), method, body, largestAnswer, longestSilence, deadline,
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
    exchange->start();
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
    exchange->start();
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
    const QUrl before = current.url;
    const QUrl target = before.resolved(QUrl::fromEncoded(answer.header("Location")));
    const bool isSameServer = http::isSameServer(before, target);
    const bool isLessSafe = before.scheme() == "https" && target.scheme() != "https";
    answer.error = HttpAnswer::Refused;
    answer.errorText = "The server redirects to an address that isn't allowed.";
    if (++redirections > MostRedirections || !http::isWebAddress(target) || isLessSafe ||
        (request.redirections == http::Request::OnSameServer && !isSameServer))
        return false;

    const int status = answer.statusCode();
    const bool isElsewhere = status == 303 || (method == "POST" && (status == 301 || status == 302));
    if (isElsewhere && method != "HEAD") {
        method = "GET";
        body.clear();
        current.removeHeader("Content-Type");
    }
    if (!isSameServer) {
        const auto isForOneServer = [](const auto& header) { return http::isForOneServer(header.first); };
        current.headers.erase(std::remove_if(current.headers.begin(), current.headers.end(), isForOneServer),
                              current.headers.end());
    }
    current.url = target;
    const auto check = mayFollow; // a copy, because the function may delete its owner
    return !check || check(current);
}

} // namespace platform

#include "moc_HttpRequest.cpp"
