#pragma once

#include "runtime/threads/KRunnable.h"

#include <functional>

namespace corvane {

// A work item that calls a function. KThreadPool calls the function itself; run() does nothing.
class CORVANE_EXPORT KTask : public KRunnable
{
    Q_OBJECT

public:
    explicit KTask(std::function<void()> function);

    void run() override;

private:
    friend class KThreadPool;
    std::function<void()> m_function;
};

} // namespace corvane
