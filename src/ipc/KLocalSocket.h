#pragma once

#include "ipc/KLocalSocketBase.h"
#include "platform/Export.h"

#include <memory>
#include <utility>

class KxLocalSocketImpl;

// A pipe that one thread reads and writes without waiting: the one that calls init, which needs an event loop
// and hears everything. All functions but state are for that thread. A client calls init, connectToServer and
// startReading; who has accepted a connection calls init, setSocketDescriptor and startReading. After
// disconnectFromServer and term the socket can be used again.
class CORVANE_EXPORT KLocalSocket : public KLocalSocketBase
{
public:
    explicit KLocalSocket(::IKxLocalSocketNotify* owner);
    ~KLocalSocket() override;
    KLocalSocket(const KLocalSocket&) = delete;
    KLocalSocket& operator=(const KLocalSocket&) = delete;

    // The outcome arrives later, and so does what was written until then at the other side.
    void connectToServer(const wchar_t* pipeName, quint32 openMode) override;
    void disconnectFromServer() override;
    void init() override;
    void term() override;
    LocalSocketState state() const override;
    bool isValid() const override { return true; }
    int write(const char* data, quint32 size) override;
    bool waitForBytesWritten(quint32 milliseconds) override;

    // Both, one behind the other and of any size, or nothing: then it returns false. Where they have to wait,
    // they count as several messages.
    bool writeAll(const QByteArray& start, const char* data, quint32 size);
    // How many more messages may wait.
    quint32 room() const;
    // The pipe belongs to the socket from now on, also when the socket has one already and closes it.
    void setSocketDescriptor(quintptr pipe);
    void startReading();
    // The next bytes, at most as many as the place has room for, are put there before the owner gets them.
    // This holds once; null for nowhere special.
    void receiveInto(const std::pair<char*, quint32>& place);
    // While it is, the owner hears nothing.
    void setDetached(bool isDetached);

private:
    const std::unique_ptr<KxLocalSocketImpl> m_impl;
};
