#include "core/ProgramStart.h"

#include "core/KCoreApplication.h"
#include "runtime/threads/KThreadTiming.h"

namespace corvane {

namespace {

KThreadTiming* threadTiming()
{
    const KCoreApplication* const program = application();
    return program ? program->getThreadTiming() : nullptr;
}

} // namespace

KThreadTiming* comingStart()
{
    KThreadTiming* const timing = threadTiming();
    return timing && !timing->isThreadTimingFinished() ? timing : nullptr;
}

bool hasProgramStarted()
{
    const KThreadTiming* const timing = threadTiming();
    return timing && timing->isThreadTimingFinished();
}

} // namespace corvane
