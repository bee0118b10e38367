#pragma once

#include "platform/KernelEvent.h"

#include <memory>
#include <vector>

class IKProcessLockInstance;
namespace platform {
class SharedMemory;
}

// The data that the clients of a service share with its process: a list of the clients' numbers, and an
// event for new clients.
class CORVANE_EXPORT WarIpcBase
{
public:
    virtual ~WarIpcBase();
    Q_DISABLE_COPY(WarIpcBase)

protected:
    using Numbers = std::vector<quint32>;
    static constexpr std::size_t MostClients = 511;

    explicit WarIpcBase(const QString& serviceName);

    QString nameOf(const char* what) const { return m_serviceName + what; }
    QString channelName(quint32 client) const;
    // Returns the name of the event that exists while the client runs. The client's channel can exist
    // longer, because the service has it open, too.
    QString clientLiveEventName(quint32 client) const;

    // Locks the list of clients, so that clients neither connect nor disconnect while the object exists.
    class CORVANE_EXPORT Lock
    {
    public:
        explicit Lock(WarIpcBase& shared);
        ~Lock();
        Q_DISABLE_COPY(Lock)

    private:
        IKProcessLockInstance& m_lock;
    };
    // Returns the clients' numbers in rising order. Call only while a Lock exists.
    Numbers readNumbers() const;
    // Replaces the clients' numbers. Call only while a Lock exists.
    bool writeNumbers(const Numbers& numbers);

    // Returns whether a process serves the clients.
    bool isServerRunning() const;
    // Returns the number of the process that serves the clients. Each process has a different number.
    qint64 serverIdentity() const;
    void setServerIdentity(qint64 identity);

    platform::KernelEvent& clientHasCome() { return m_clientHasCome; }

private:
    const QString m_serviceName;
    platform::KernelEvent m_clientHasCome;
    const std::unique_ptr<IKProcessLockInstance> m_lock;
    const std::unique_ptr<platform::SharedMemory> m_numbers;
};
