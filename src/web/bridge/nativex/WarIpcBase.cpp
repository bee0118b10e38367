/*
 * Keeps the register that the clients and their service share: a table of client numbers and,
 * behind it, the identity of the service's process. The names of the lock, the memory and the
 * events all derive from the service name, which is how separate processes find the same objects.
 * Changing the table takes a read, an edit and a write under one Lock.
 */
#include "web/bridge/nativex/WarIpcBase.h"

#include "platform/SharedMemory.h"
#include "platform/krt/KProcessLock.h"

#include <algorithm>
#include <array>

#include <unistd.h>

using platform::SharedMemory;

namespace {

// The number of clients, followed by the clients' numbers. After the table, the shared memory has the
// identity of the service's process.
using Table = std::array<quint32, 512>;
// The table takes 512 * 4 = 2048 bytes, so the identity starts at 2048 and the section has 2056
// bytes.
constexpr qint64 IdentityOffset = sizeof(Table);
constexpr qint64 SectionSize = IdentityOffset + qint64(sizeof(qint64));

} // namespace

WarIpcBase::WarIpcBase(const QString& serviceName)
    : m_serviceName(serviceName)
    , m_clientHasCome(serviceName)
    , m_lock(_XCreateKProcessLockInstance(nameOf("_Lock").toUtf8()))
    , m_numbers(SharedMemory::create(nameOf("_Register"), SharedMemory::Storage::Memory, SectionSize))
{}

WarIpcBase::~WarIpcBase() = default;

QString WarIpcBase::channelName(quint32 client) const
{
    return QString("%1_%2").arg(m_serviceName, QString::number(client));
}

QString WarIpcBase::clientLiveEventName(quint32 client) const
{
    return channelName(client) + "_LiveEvent";
}

WarIpcBase::Lock::Lock(WarIpcBase& shared)
    : m_lock(*shared.m_lock)
{
    m_lock.lock();
}

WarIpcBase::Lock::~Lock()
{
    m_lock.unlock();
}

WarIpcBase::Numbers WarIpcBase::readNumbers() const
{
    // Missing memory, a short read and a count above 511 all give an empty list, which looks the
    // same as no clients.
    Table table = {};
    if (!m_numbers || ::pread(m_numbers->descriptor(), table.data(), sizeof table, 0) != sizeof table ||
        table[0] > MostClients)
        return {};
    return {table.begin() + 1, table.begin() + 1 + table[0]};
}

bool WarIpcBase::writeNumbers(const Numbers& numbers)
{
    // The caller must pass at most MostClients numbers, because the copy doesn't check the end of
    // the table. Unused places are 0.
    Table table = {quint32(numbers.size())};
    std::copy(numbers.begin(), numbers.end(), table.begin() + 1);
    // Written in one piece, so that the list stays valid if the process is killed.
    return m_numbers && m_numbers->writeWhole(table.data(), sizeof table, 0) == sizeof table;
}

bool WarIpcBase::isServerRunning() const
{
    return platform::KernelEvent::exists(nameOf("_LiveEvent"));
}

qint64 WarIpcBase::serverIdentity() const
{
    // Stays 0 if there is no memory or nothing can be read.
    qint64 identity = 0;
    if (m_numbers)
        (void)!::pread(m_numbers->descriptor(), &identity, sizeof identity, IdentityOffset);
    return identity;
}

void WarIpcBase::setServerIdentity(qint64 identity)
{
    if (m_numbers)
        m_numbers->writeWhole(&identity, sizeof identity, IdentityOffset);
}
