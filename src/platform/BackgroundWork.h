#pragma once

#include "platform/Export.h"

#include <QtGlobal>

namespace platform {

// While it lives, what its thread does gives way to other work, on the processors and on the disks:
//   pool->run([this] { const platform::BackgroundWork background; unpack(); });
class CORVANE_EXPORT BackgroundWork
{
public:
    BackgroundWork();
    ~BackgroundWork();
    Q_DISABLE_COPY(BackgroundWork)

private:
    const int m_policy;
    const int m_diskPriority;
};

} // namespace platform
