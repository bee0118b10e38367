#pragma once

#include "platform/Export.h"

#include <QtGlobal>

namespace platform {

// While it lives, what its thread does gives way to other work, on the processors and on the disks:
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
