#include "platform/FileStamp.h"

#include <QFile>

#include <sys/stat.h>
#include <time.h>

namespace platform {

namespace {

constexpr qint64 TicksPerSecond = 10'000'000;
constexpr qint64 SecondsFrom1601To1970 = 11'644'473'600;
// The clock for file times advances every 1 to 10 ms.
constexpr qint64 ClockStep = TicksPerSecond / 50;

qint64 ticks(const timespec& time)
{
    return (time.tv_sec + SecondsFrom1601To1970) * TicksPerSecond + time.tv_nsec / 100;
}

} // namespace

FileStamp fileStamp(const QString& path)
{
    struct stat status;
    if (::stat(QFile::encodeName(path).constData(), &status) != 0 || !S_ISREG(status.st_mode))
        return {};
    timespec now;
    ::clock_gettime(CLOCK_REALTIME, &now);
    const qint64 modified = ticks(status.st_mtim);
    const bool isFresh = qAbs(ticks(now) - modified) < ClockStep;
    return {status.st_size, isFresh || modified < 0 ? 0 : quint64(modified)};
}

} // namespace platform
