#pragma once

#include "platform/download/HttpAnswer.h"
#include "platform/download/Request.h"

#include <QDeadlineTimer>
#include <QObject>

#include <chrono>

namespace platform {

// A request and its response on the download thread. Owned by its creator. Create it with createExchange().
class CORVANE_PART_EXPORT HttpExchange : public QObject
{
    Q_OBJECT

public:
    struct Order
    {
        http::Request request;
        QByteArray method = {};
        QByteArray body = {};
        qint64 largestAnswer = 0;
        std::chrono::milliseconds silence = {};
        QDeadlineTimer deadline = {};
        bool isCertificateVerified = true;
        bool isStreamed = false;
    };

    // Moves the exchange to the download thread and sends the request.
    virtual void start() = 0;
    // Cancels the exchange and deletes it. Don't call on the download thread.
    virtual void remove() = 0;

Q_SIGNALS:
    void answered(const http::Response& response);
    void received(const QByteArray& part);
    void ended(const platform::HttpAnswer& answer);
};

} // namespace platform
