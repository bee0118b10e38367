/*
 * Measures how long drawing takes and posts the result as usage events, at most once per interval
 * of days. reportStart decides whether this run reports, scoped counters then pass their times to
 * add, and reportEnd posts the average and the maximum. The time of the last report is stored in
 * the settings, so the interval spans several runs.
 */
#include "ui/blur/DrawingTimes.h"

#include "core/UsageEvents.h"
#include "platform/KHardwareInfo.h"
#include "platform/krt/kcc.h"
#include "platform/krt/product.h"
#include "ui/blur/GaussianBlur.h"
#include "ui/draw/KAeroManager.h"
#include "ui/draw/KDrawHelperTheme.h"

#include <QCoreApplication>
#include <QDateTime>
#include <QJsonDocument>
#include <QJsonObject>

#include <cmath>

namespace {

constexpr int OneInUsers = 1000;

QString lastReportKey()
{
    return krt::kcc::commonPerfix() + QStringLiteral("lastUploadedCollectedInfoTime");
}

bool isReportDue()
{
    constexpr qint64 secondsPerDay = 86400;
    // The default of 7 days means 604800 seconds. Zero, a negative number or text that is not a
    // number turns the reports off.
    const qint64 days =
        krt::kcc::value(krt::kcc::commonPerfix() + QStringLiteral("uploadCollectedInfoIntervalLimit"), 7)
            .toLongLong();
    // Without an earlier report this is 0, that is 1970, so the first report is due at once.
    const qint64 last = krt::kcc::value(lastReportKey(), 0).toLongLong();
    return days > 0 && QDateTime::currentSecsSinceEpoch() - last >= days * secondsPerDay;
}

void noteReport()
{
    krt::kcc::flushWrite(lastReportKey(), QDateTime::currentSecsSinceEpoch());
}

QString text(bool value)
{
    return value ? QStringLiteral("true") : QStringLiteral("false");
}

} // namespace

void DrawingTimes::reportStart()
{
    // The decision is kept for reportEnd, which can't ask again: noteReport below has by then
    // restarted the interval.
    m_isDue = isReportDue();
    if (!m_isDue)
        return;
    corvane::postUsageEvent(QStringLiteral("app_process_start_gaussianblur"),
                            {{"isenabled", text(gaussianblur::isGlobalGaussianBlurEnabled())},
                             {"isenvavailable", text(KAeroManager::isCompositionEnabled())},
                             {"isskinavailable", text(KDrawHelper::isGaussianBlurEffectAvailable())},
                             {"isenabledbydefault", text(gaussianblur::isGaussianBlurEnabledByDefault())}},
                            OneInUsers);
    noteReport();
}

void DrawingTimes::reportEnd()
{
    // Clearing the flag makes a second call do nothing. Without any measurement there is no
    // average, and the division by m_count must not happen.
    if (!std::exchange(m_isDue, false) || m_count == 0)
        return;
    constexpr unsigned gibibytes = 3;
    const KHardwareInfo* const machine = KHardwareInfo::instance();
    const QJsonObject values{{"totalmemory", std::ceil(machine->totalMemory(gibibytes))},
                             {"availablememory", std::ceil(machine->availableMemory(gibibytes))},
                             {"cpulogicalcores", int(machine->cpuLogicalCores())},
                             {"cpufrequency", machine->cpuFrequency()},
                             {"cpuname", machine->cpuName()},
                             {"maxelapsedtime", m_longest},
                             {"avgelapsedtime", m_total / m_count},
                             {"isshelllessmode", krt::product::isQuillShelllessMode()},
                             {"appname", QCoreApplication::applicationName()}};
    corvane::postUsageEvent(QStringLiteral("app_process_close_performance"),
                            {{"params", QJsonDocument(values).toJson(QJsonDocument::Compact)}}, OneInUsers);
    noteReport();
    *this = DrawingTimes();
}

void DrawingTimes::add(double time)
{
    constexpr unsigned mostCounted = 10000;
    // The average restarts after 10000 measurements, so it covers only the latest batch. m_longest
    // is not reset here and covers all of them.
    if (m_count >= mostCounted) {
        m_count = 0;
        m_total = 0;
    }
    ++m_count;
    m_total += time;
    m_longest = qMax(m_longest, time);
}

// Without times, or when nothing is being measured, m_times stays null and the timer never starts.
// Otherwise, times must outlive this object, as the destructor writes to it.
KScopedDrawingElapsedTimeCounter::KScopedDrawingElapsedTimeCounter(DrawingTimes* times, qint64 area)
    : m_times(times && times->isMeasuring() ? times : nullptr)
    , m_area(area)
{
    if (m_times)
        m_timer.start();
}

KScopedDrawingElapsedTimeCounter::~KScopedDrawingElapsedTimeCounter()
{
    if (!m_times)
        return;
    constexpr double pixels = 10000;
    const double milliseconds = double(m_timer.nsecsElapsed()) / 1e6;
    // Times are scaled to 10000 pixels to make areas of different size comparable: 3 ms for 20000
    // pixels count as 1.5 ms. Without a positive area, the plain time is used.
    m_times->add(m_area > 0 ? milliseconds / double(m_area) * pixels : milliseconds);
}
