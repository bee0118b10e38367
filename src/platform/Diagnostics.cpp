#include "platform/Diagnostics.h"

#include <deque>
#include <mutex>

namespace platform {

namespace {

struct Report
{
    Severity severity;
    QString component;
    QString message;
};

// Enough for a start in which every file is damaged. Later reports only repeat earlier ones.
constexpr size_t MaximumKept = 200;

struct Outbox
{
    std::mutex mutex;
    std::deque<Report> kept;
    ReportSink sink;
};

// Never destroyed, because threads can report until the process has ended.
Outbox& outbox()
{
    static auto* box = new Outbox;
    return *box;
}

} // namespace

void report(Severity severity, const QString& component, const QString& message)
{
    ReportSink sink;
    {
        std::lock_guard lock(outbox().mutex);
        if (!outbox().sink) {
            if (outbox().kept.size() < MaximumKept)
                outbox().kept.push_back({severity, component, message});
            return;
        }
        sink = outbox().sink;
    }
    // Called without the lock, because the sink may report something itself.
    sink(severity, component, message);
}

void setReportSink(ReportSink sink)
{
    std::deque<Report> kept;
    {
        std::lock_guard lock(outbox().mutex);
        outbox().sink = sink;
        if (sink)
            kept.swap(outbox().kept);
    }
    for (const Report& entry : kept)
        sink(entry.severity, entry.component, entry.message);
}

} // namespace platform
