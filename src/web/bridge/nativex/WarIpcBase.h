#pragma once

#include "platform/KernelEvent.h"

#include <memory>
#include <vector>

class IKProcessLockInstance;
namespace platform {
class SharedMemory;
}

// What the clients of a service and the process behind it share: a list of the clients' numbers, and the news
// that one more has come.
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
    // What a client has for as long as it lives. Its channel may live longer: the service has it, too.
    QString clientLiveEventName(quint32 client) const;

    // Keeps all others from the list, so that clients neither come nor go.
    class CORVANE_EXPORT Lock
    {
    public:
        explicit Lock(WarIpcBase& shared);
        ~Lock();
        Q_DISABLE_COPY(Lock)

    private:
        IKProcessLockInstance& m_lock;
    };
    // Both under the lock. In rising order.
    Numbers readNumbers() const;
    bool writeNumbers(const Numbers& numbers);

    // Whether a process serves the clients, and which: the next one has another number.
    bool isServerRunning() const;
    qint64 serverIdentity() const;
    void setServerIdentity(qint64 identity);

    platform::KernelEvent& clientHasCome() { return m_clientHasCome; }

private:
    const QString m_serviceName;
    platform::KernelEvent m_clientHasCome;
    const std::unique_ptr<IKProcessLockInstance> m_lock;
    const std::unique_ptr<platform::SharedMemory> m_numbers;
};
