#pragma once

#include "platform/Export.h"
#include "platform/KernelEvent.h"

#include <memory>
#include <mutex>
#include <vector>

class IKProcessLockInstance;
namespace platform {
class SharedMemory;
}

// What the clients of a service and the process behind it share: the numbers of all clients and the news that
// another one has come.
class CORVANE_EXPORT WarIpcBase
{
public:
    explicit WarIpcBase(const QString& serviceName);
    virtual ~WarIpcBase();
    Q_DISABLE_COPY(WarIpcBase)

    const QString& serviceName() const { return m_serviceName; }
    // Whether a process serves the clients.
    bool isServerRunning() const;

    // What the client of that number calls its channel.
    QString channelName(int number) const;

protected:
    using Numbers = std::vector<quint32>;
    static constexpr std::size_t MostClients = 511;

    // The numbers belong to whoever has the lock.
    std::unique_lock<IKProcessLockInstance> lockNumbers();
    Numbers readNumbers() const;
    bool writeNumbers(const Numbers& numbers);

    const QString m_serviceName;
    platform::KernelEvent m_clientHasCome;

private:
    struct Release
    {
        void operator()(IKProcessLockInstance* lock) const;
    };
    const std::unique_ptr<IKProcessLockInstance, Release> m_lock;
    std::unique_ptr<platform::SharedMemory> m_numbers;
};
