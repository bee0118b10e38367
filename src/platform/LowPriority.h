#pragma once

#include "platform/Export.h"

#include <QtGlobal>

namespace platform {

// Lowers the priority of the current thread on the processors and disks until the object is deleted:
//   pool->run([this] { const platform::LowPriority background; unpack(); });
class CORVANE_EXPORT LowPriority
{
public:
    LowPriority();
    ~LowPriority();
    Q_DISABLE_COPY(LowPriority)

private:
    const int m_policy;
    const int m_diskPriority;
};

} // namespace platform
