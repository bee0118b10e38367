#pragma once

#include "platform/Export.h"
#include "platform/download/HttpAnswer.h"
#include "platform/download/Request.h"

#include <QObject>

#include <chrono>
#include <functional>
#include <memory>

namespace platform {

// Sends one request to a web server. The response must fit into memory; for files, use KDownloadTask. Works
// in the background, and emits its signals on the owner's thread. Delete the object to cancel the request
// without a signal.
//
//     auto* const request = new platform::HttpRequest({url}, this);
//     connect(request, &platform::HttpRequest::finished, this, [=](const platform::HttpAnswer& answer) {
//         request->deleteLater();
//         ...
//     });
//     request->get();
class CORVANE_EXPORT HttpRequest : public QObject
{
    Q_OBJECT

public:
    // By default, the request fails if the server sends nothing for 30 seconds, or for the time of
    // setTimeout() if that is set. Only cookies in the headers are sent, and none are stored.
    explicit HttpRequest(const http::Request& request, QObject* parent = nullptr);
    ~HttpRequest() override;

    // Limits the time for the whole request. By default, there is no limit. Call before the request is sent.
    void setTimeout(std::chrono::milliseconds timeout);
    // Limits the size of the response, even if it is streamed. The default is 64 MB. Call before the request
    // is sent.
    void setLargestAnswer(qint64 bytes);
    // Sets whether the server's certificate is verified. Switch this off only for servers whose owner has
    // chosen this. Call before the request is sent.
    void setCertificateVerified(bool isVerified);
    // Sets whether the body is passed to received() as it arrives, instead of being returned at the end. The
    // body of an error status isn't streamed. Call before the request is sent.
    void setStreamed(bool isStreamed);
    // Sets a function that is called on the owner's thread before a redirection is followed. `next` no
    // longer contains headers that were for the first server only, and can be signed again. Return false to
    // end the request with the error Refused. Call before the request is sent.
    void setRedirectCheck(std::function<bool(http::Request& next)> mayFollow);

    // Sends the request with the method GET. finished() is emitted once, from the event loop, even if the
    // request fails.
    void get();
    void head();
    void post(const QByteArray& body);
    void send(const QByteArray& method, const QByteArray& body = {});
    // Sends the request and waits for the response, without emitting signals. For background threads.
    HttpAnswer fetch(const QByteArray& method = "GET", const QByteArray& body = {});

Q_SIGNALS:
    // Emitted when the server's response begins. Not emitted for redirections that are followed.
    void answered(const http::Response& response);
    void received(const QByteArray& part);
    void finished(const platform::HttpAnswer& answer);

private:
    struct Private;
    const std::unique_ptr<Private> d;
};

} // namespace platform
