#pragma once

#include "ipc/KLocalSocketBase.h"
#include "platform/Export.h"

#include <memory>
#include <utility>

class KxLocalSocketImpl;

// A named pipe that never blocks its thread. The thread that calls init() needs an event loop, gets all
// notifications, and must call all other functions except state(). A client calls init(), connectToServer()
// and startReading(). A server calls init(), setSocketDescriptor() and startReading() for an accepted
// connection. After disconnectFromServer() and term(), the socket can be used again.
class CORVANE_EXPORT KLocalSocket : public KLocalSocketBase
{
public:
    explicit KLocalSocket(::IKxLocalSocketNotify* owner);
    ~KLocalSocket() override;
    KLocalSocket(const KLocalSocket&) = delete;
    KLocalSocket& operator=(const KLocalSocket&) = delete;

    // Connects in the background. Messages can already be written and are sent once it is connected.
    void connectToServer(const wchar_t* pipeName, quint32 openMode) override;
    void disconnectFromServer() override;
    void init() override;
    void term() override;
    LocalSocketState state() const override;
    bool isValid() const override { return true; }
    int write(const char* data, quint32 size) override;
    bool waitForBytesWritten(quint32 milliseconds) override;

    // Writes `start` and `data` as one message of any size. If that isn't possible, writes nothing and
    // returns false. A pending large message takes the place of several messages in the queue.
    bool writeAll(const QByteArray& start, const char* data, quint32 size);
    // Returns how many more messages can be pending.
    quint32 room() const;
    // Takes ownership of `pipe`. If the socket already has a pipe, closes the new one.
    void setSocketDescriptor(quintptr pipe);
    void startReading();
    // Receives the next bytes directly into `place`, up to its size. Applies only once. A null place
    // cancels the last call.
    void receiveInto(const std::pair<char*, quint32>& place);
    // Sets whether the owner gets no notifications.
    void setDetached(bool isDetached);

private:
    const std::unique_ptr<KxLocalSocketImpl> m_impl;
};
