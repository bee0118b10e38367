#pragma once

#include "ipc/IKxLocalSocket.h"
#include "ipc/IKxLocalSocketNotify.h"
#include "platform/KernelEvent.h"

#include <QByteArray>
#include <QSocketNotifier>

#include <atomic>
#include <deque>
#include <memory>
#include <optional>
#include <thread>
#include <vector>

// The implementation of KLocalSocket. Only connecting has its own thread, because it can take seconds.
class KxLocalSocketImpl
{
public:
    KxLocalSocketImpl() = default;
    ~KxLocalSocketImpl();
    KxLocalSocketImpl(const KxLocalSocketImpl&) = delete;
    KxLocalSocketImpl& operator=(const KxLocalSocketImpl&) = delete;

    void init(IKxLocalSocketNotify& target);
    void term();
    void connectToServer(const QString& pipeName, quint32 openMode);
    void disconnectFromServer();
    void setSocketDescriptor(int pipe);
    void startReading();
    void receiveInto(char* place, quint32 size);
    LocalSocketState state() const { return m_state; }
    bool write(const QByteArray& start, const char* data, quint32 size);
    quint32 room() const;
    bool waitForBytesWritten(quint32 milliseconds);
    void setDetached(bool isDetached) { m_isDetached = isDetached; }

private:
    bool isOpenOrConnecting() const;
    void connectNow(const QString& pipeName);
    void stopConnecting();
    void open(int pipe);
    void close();
    void watch();
    void read();
    void watchForRoom();
    void keep(const QByteArray& start, const char* data, quint32 size);
    void writeWaiting();
    void setState(LocalSocketState state);
    void failWriting();
    void setError(LocalSocketError error, int reason);
    template<typename Notice>
    void post(Notice notice);

    // Receives notifications for the owner. Deleting it drops those that are pending.
    std::unique_ptr<QObject> m_mailbox;
    IKxLocalSocketNotify* m_target = nullptr;
    std::atomic<LocalSocketState> m_state = LocalSocketState::Unconnected;
    std::atomic_bool m_isDetached = false;
    std::atomic_int m_pipe = -1;
    quint32 m_openMode = 0;

    std::thread m_connecting;
    std::optional<platform::KernelEvent> m_giveUp;

    bool m_isReadingWanted = false;
    std::unique_ptr<char[]> m_received;
    char* m_place = nullptr;
    int m_placeSize = 0;
    std::unique_ptr<QSocketNotifier> m_readable;

    // Pending messages. Some bytes of the first one may already have been written.
    std::deque<std::vector<char>> m_waiting;
    std::vector<std::vector<char>> m_spare;
    int m_firstWritten = 0;
    bool m_canWrite = false;
    std::unique_ptr<QSocketNotifier> m_writable;
};
