#pragma once

#include "platform/download/HttpExchange.h"

#include <QNetworkAccessManager>
#include <QNetworkReply>
#include <QPointer>
#include <QTimer>

#include <memory>

class DownloadThread;

namespace platform {

// An exchange with Qt's network module. Owned by its creator. Used by the download thread after start().
class NetworkExchange : public HttpExchange
{
    Q_OBJECT

public:
    explicit NetworkExchange(const Order& order);
    ~NetworkExchange() override;

    void start() override;
    void remove() override;
    // Called by DownloadThread on the thread.
    void begin(DownloadThread& thread);
    // Called by DownloadThread if the thread ends.
    void giveUp();

private:
    void send();
    void heard();
    void readHead();
    void readBody();
    void finishReply();
    void setNetworkError(QNetworkReply::NetworkError error);
    void end(HttpAnswer::Error error, const QString& text);

    const Order m_order;
    QPointer<DownloadThread> m_thread;
    std::shared_ptr<QNetworkAccessManager> m_network;
    QPointer<QNetworkReply> m_reply;
    QTimer m_silence;
    QTimer m_deadline;
    HttpAnswer m_answer;
    qint64 m_size = 0;
    bool m_hasEnded = false;
};

} // namespace platform
