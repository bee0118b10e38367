#include "platform/LowPriority.h"

#include <sched.h>
#include <sys/syscall.h>
#include <unistd.h>

namespace platform {

namespace {

// The numbers of the kernel, for which there is no header: the calling thread, and the last of those that get
// their turn, since from the class below it a thread can be kept waiting without end.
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

// A nicer thread couldn't become what it was again without the rights of an administrator; this can.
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
