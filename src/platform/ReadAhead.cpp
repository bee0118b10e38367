#include "platform/ReadAhead.h"

#include <fcntl.h>
#include <time.h>

namespace platform {

// The system limits each request to the device's read-ahead, which is 128 KiB by default.
constexpr qint64 RequestSize = 128 * 1024;

void startReadAhead(int fileHandle, qint64 offset, qint64 length)
{
    for (const qint64 end = offset + length; offset < end; offset += RequestSize)
        ::posix_fadvise(fileHandle, offset, qMin(RequestSize, end - offset), POSIX_FADV_WILLNEED);
}

qint64 bootTime()
{
    timespec now, sinceBoot;
    ::clock_gettime(CLOCK_REALTIME, &now);
    ::clock_gettime(CLOCK_BOOTTIME, &sinceBoot);
    return now.tv_sec - sinceBoot.tv_sec;
}

} // namespace platform
