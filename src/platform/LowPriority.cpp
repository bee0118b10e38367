#include "platform/LowPriority.h"

#include <sched.h>
#include <sys/syscall.h>
#include <unistd.h>

namespace platform {

namespace {

// Constants of the kernel, for which there is no header. LastInTurn is the lowest priority at which a thread
// is sure to run: in the idle class, it could wait forever.
constexpr int ThisThread = 1;
constexpr int LastInTurn = 2 << 13 | 7;

int diskPriority()
{
    return int(::syscall(SYS_ioprio_get, ThisThread, 0));
}

void setDiskPriority(int priority)
{
    ::syscall(SYS_ioprio_set, ThisThread, 0, priority);
}

void setPolicy(int policy)
{
    const sched_param none = {};
    ::sched_setscheduler(0, policy, &none);
}

} // namespace

// Changes the scheduling policy instead of the nice value, which only an administrator could lower again.
LowPriority::LowPriority()
    : m_policy(::sched_getscheduler(0))
    , m_diskPriority(diskPriority())
{
    if (m_policy == SCHED_OTHER)
        setPolicy(SCHED_BATCH);
    if (m_diskPriority >= 0)
        setDiskPriority(LastInTurn);
}

LowPriority::~LowPriority()
{
    if (m_policy == SCHED_OTHER)
        setPolicy(SCHED_OTHER);
    if (m_diskPriority >= 0)
        setDiskPriority(m_diskPriority);
}

} // namespace platform
