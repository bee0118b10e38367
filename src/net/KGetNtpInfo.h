#pragma once

#include "platform/Export.h"

#include <QDateTime>
#include <QElapsedTimer>
#include <QPointer>
#include <QTimer>

class QUdpSocket;

// Asks a time server once, and from then on tells the time that it told plus what has passed since. To the
// second.
class CORVANE_EXPORT KGetNtpInfo : public QObject
{
    Q_OBJECT

public:
    enum State { Idle, Connecting, Requested, Succeeded, Failed };
    Q_ENUM(State)

    static constexpr quint16 s_ntpPort = 123;

    explicit KGetNtpInfo(QObject* parent = nullptr, const QString& server = QStringLiteral("pool.ntp.org"),
                         quint16 port = s_ntpPort);

    // Once; finished() tells how it ended, after four seconds at the latest.
    void run();

    State getState() const { return m_state; }
    bool isFinished() const { return m_state == Succeeded || m_state == Failed; }
    // 0 unless the server has answered.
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
