#pragma once

#include "platform/Export.h"
#include "platform/download/HttpAnswer.h"

#include <QNetworkRequest>
#include <QObject>

#include <chrono>
#include <functional>
#include <memory>

namespace platform {

// One request to a web server whose answer fits into memory; KDownloadTask is for files. It works in the
// background and tells its owner on the owner's thread. Deleting it ends the request without a signal.
//
//     auto* const request = new platform::HttpRequest(QNetworkRequest(url), this);
//     connect(request, &platform::HttpRequest::finished, this, [=](const platform::HttpAnswer& answer) {
//         request->deleteLater();
//         ...
//     });
//     request->get();
class CORVANE_EXPORT HttpRequest : public QObject
{
    Q_OBJECT

public:
    // Takes address, headers, TLS configuration, transfer timeout (how long the server may be silent;
    // unless set, 30 seconds or the time for the whole request) and redirect policy: as with Qt, a
    // redirection is the answer unless the policy says that it is followed, and then never from https to
    // http. The only cookies are those in the headers, and none are kept.
    explicit HttpRequest(const QNetworkRequest& request, QObject* parent = nullptr);
    ~HttpRequest() override;

    // Before it is sent:

    // For the whole request; without it, it may take as long as the server has something to say.
    void setTimeout(std::chrono::milliseconds timeout);
    // 64 MB unless set; also for what is streamed.
    void setLargestAnswer(qint64 bytes);
    // Off, the server may be anyone. Only for servers whose owner has chosen so.
    void setCertificateVerified(bool isVerified);
    // The body comes with received(), as it arrives, instead of at the end. Bodies of refusals don't.
    void setStreamed(bool isStreamed);
    // Asked on the owner's thread before each redirection is followed. The next request has lost what was
    // meant for the first server alone, and may be signed again here. False ends it with Refused.
    void setRedirectCheck(std::function<bool(QNetworkRequest& next)> mayFollow);

    // Each begins anew; then finished() follows once, from the event loop.
    void get();
    void head();
    void post(const QByteArray& body);
    void send(const QByteArray& method, const QByteArray& body = {});
    // Sends it and waits, without signals. For background threads.
    HttpAnswer fetch(const QByteArray& method = "GET", const QByteArray& body = {});

Q_SIGNALS:
    // The server has begun its answer; not for redirections that are followed.
    void answered(const http::Response& response);
    void received(const QByteArray& part);
    void finished(const platform::HttpAnswer& answer);

private:
    struct Private;
    const std::unique_ptr<Private> d;
};

} // namespace platform
