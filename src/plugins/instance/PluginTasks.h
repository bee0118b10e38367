#pragma once

#include "platform/LowPriority.h"
#include "plugins/instance/KPluginPrivate.h"

template<typename Work, typename Then>
bool KPluginPrivate::inBackground(Work work, Then then)
{
    corvane::KThreadPool* const pool = threadPool();
    if (!pool)
        return false;
    const int number = m_loadNumber;
    m_tasks.start(
        *pool,
        [this, number, work, then]() -> OwnedTasks::Result {
            const platform::LowPriority background;
            return [this, number, then, outcome = work()] {
                if (isCurrent(number))
                    then(outcome);
            };
        },
        [this, number] {
            if (isCurrent(number))
                finishedDownload(false, "the threads for it have stopped");
        });
    return true;
}
