#include "services/telemetry/KHdidMgr.h"

#include "platform/krt/KProcessLock.h"
#include "platform/krt/settings.h"
#include "runtime/threads/ThreadsAtEnd.h"
#include "services/telemetry/HdidRefresh.h"

#include <QDateTime>

#include <chrono>
#include <memory>
#include <system_error>

namespace {

constexpr int LongestCheck = 5000;

struct Names
{
    const char* lock;
    const char* lastDay; // the day of the month on which the hardware was last checked
};

const Names& namesOf(HdidGeneration generation)
{
    static constexpr Names names[] = {
        {"_KHDIDMGR_3E67DFEF-DF4E-4CC6-9413-5F71C7C96C04", "InfoHDt"},
        {"_KHDID2MGR_3E67DFEF-DF4E-4CC6-9413-5F71C7C96C04", "InfoHD2t"},
        {"_KHDID3MGR_3E67DFEF-DF4E-4CC6-9413-5F71C7C96C04", "InfoHD3t"},
    };
    return names[int(generation)];
}

} // namespace

KHdidMgr::KHdidMgr(HdidGeneration generation, const platform::HardwareIdentity& hardware)
    : m_generation(generation)
    , m_hardware(hardware)
{}

KHdidMgr& KHdidMgr::shared(HdidGeneration generation)
{
    // Never deleted, because a check can run until the process ends.
    static auto* const managers = new KHdidMgr[3]{
        KHdidMgr(HdidGeneration::First), KHdidMgr(HdidGeneration::Second), KHdidMgr(HdidGeneration::Third)};
    return managers[int(generation)];
}

QString KHdidMgr::stored() const
{
    return krt::KCommonSettings().value(hdidSettingsKey(m_generation)).toString();
}

// Starts to check the hardware. The lock is held until the ID has been stored, so that no other process
// checks it too.
std::shared_future<void> KHdidMgr::startRefresh(std::shared_ptr<IKProcessLockInstance> processLock)
{
    const std::lock_guard lock(m_mutex);
    const bool isRunning =
        m_refresh.valid() && m_refresh.wait_for(std::chrono::seconds(0)) != std::future_status::ready;
    if (isRunning)
        return m_refresh;
    try {
        // Runs on a separate thread, because all threads of a pool may be waiting for the result.
        const auto refresh = [hardware = m_hardware, generation = m_generation,
                              processLock = std::move(processLock)] {
            refreshHdid(hardware, generation);
            processLock->unlock();
        };
        m_refresh = std::async(std::launch::async, refresh).share();
        const auto hasFinished = [refresh = m_refresh](int milliseconds) {
            return refresh.wait_for(std::chrono::milliseconds(milliseconds)) == std::future_status::ready;
        };
        corvane::awaitThreadsAtEnd(hasFinished, "KHdidMgr", LongestCheck);
    } catch (const std::system_error&) {
        m_refresh = {}; // no thread could be created; the next call tries again
    }
    return m_refresh;
}

QString KHdidMgr::query(int milliseconds)
{
    const Names& names = namesOf(m_generation);
    krt::KCommonSettings settings;
    const int today = QDateTime::currentDateTimeUtc().date().day();
    // If a process has ended before it stored the first ID, the day is set although there is no ID.
    const auto isCurrent = [&](const QString& identifier) {
        return !identifier.isEmpty() && settings.value(names.lastDay).toInt() == today;
    };
    QString identifier = stored();
    if (isCurrent(identifier))
        return identifier;

    std::shared_ptr<IKProcessLockInstance> lock(_XCreateKProcessLockInstance(names.lock));
    const bool isLocked = lock->lock(milliseconds);
    identifier = stored(); // another process may have changed it meanwhile
    if (!isLocked || isCurrent(identifier))
        return identifier;
    settings.setValue(names.lastDay, today);
    const std::shared_future<void> refresh = startRefresh(std::move(lock));
    if (!identifier.isEmpty())
        return identifier;
    if (refresh.valid())
        refresh.wait_for(std::chrono::milliseconds(milliseconds));
    return stored();
}
