#pragma once

#include "platform/download/HttpAnswer.h"

#include <QDeadlineTimer>
#include <QNetworkAccessManager>
#include <QNetworkRequest>
#include <QObject>
#include <QPointer>
#include <QTimer>

#include <chrono>
#include <memory>

class DownloadThread;
class QNetworkReply;

namespace platform {

// A request and its response on the download thread. Owned by its creator. Delete it to cancel the request.
class HttpExchange : public QObject
{
    Q_OBJECT

public:
    struct Order
    {
        QNetworkRequest request;
        QByteArray method = {};
        QByteArray body = {};
        qint64 largestAnswer = 0;
        std::chrono::milliseconds silence = {};
        QDeadlineTimer deadline = {};
        bool isCertificateVerified = true;
        bool isStreamed = false;
    };

    explicit HttpExchange(const Order& order);
    ~HttpExchange() override;

    void start(DownloadThread& thread);
    void giveUp();

Q_SIGNALS:
    void answered(const http::Response& response);
    void received(const QByteArray& part);
    void ended(const platform::HttpAnswer& answer);

private:
    void send(QNetworkAccessManager& network);
    void heard();
    void readHead();
    void readBody();
    void finishReply();
    void end(HttpAnswer::Error error, const QString& text);
    void dropReply();

    const Order m_order;
    std::unique_ptr<QNetworkAccessManager> m_ownNetwork;
    QPointer<QNetworkReply> m_reply;
    QTimer m_silence;
    QTimer m_deadline;
    HttpAnswer m_answer;
    qint64 m_size = 0;
    bool m_hasEnded = false;
};

} // namespace platform
