#pragma once

#include "runtime/threads/KRunnable.h"

#include <functional>

namespace corvane {

// A function as a work item. KThreadPool calls the function itself; run() does nothing.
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
