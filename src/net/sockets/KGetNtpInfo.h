#pragma once

#include "platform/Export.h"

#include <QDateTime>
#include <QElapsedTimer>
#include <QPointer>
#include <QTimer>

class QUdpSocket;

// Requests the time from a time server once, and then calculates the current time from it, with an accuracy
// of one second.
class CORVANE_EXPORT KGetNtpInfo : public QObject
{
    Q_OBJECT

public:
    enum State { Idle, Connecting, Requested, Succeeded, Failed };
    Q_ENUM(State)

    static constexpr quint16 s_ntpPort = 123;

    explicit KGetNtpInfo(QObject* parent = nullptr, const QString& server = QStringLiteral("pool.ntp.org"),
                         quint16 port = s_ntpPort);

    // Requests the time. Can only be called once. finished() is emitted after 4 seconds at most.
    void run();

    State getState() const { return m_state; }
    bool isFinished() const { return m_state == Succeeded || m_state == Failed; }
    // Returns the server's current time in milliseconds since 1970, or 0 if it hasn't responded.
    qint64 getLastSyncInternetMSecsSinceEpoch() const;
    QDateTime getLastSyncInternetTime() const;

Q_SIGNALS:
    void finished(bool success);

private Q_SLOTS:
    void onConnectsucess();
    void onReadPendingDatagrams();
    void onTimeout();

private:
    void syncInternetTime();
    void requestTime();
    void finish(State state);

    const QString m_server;
    const quint16 m_port;
    QPointer<QUdpSocket> m_socket;
    QElapsedTimer m_elapsed;
    qint64 m_syncedTime = 0;
    State m_state = Idle;
    int m_retriesLeft = 0;
    QTimer m_timeout;
};
