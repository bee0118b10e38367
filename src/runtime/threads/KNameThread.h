#pragma once

#include <QThread>

#include <atomic>
#include <functional>

namespace corvane {

class KRunnable;

// A thread of KThreadPool. Owned by the pool, which joins it when it has ended.
class KNameThread : public QThread
{
    Q_OBJECT

public:
    // `work` runs until the thread ends, and returns whether the thread ends because there was nothing to do.
    // waitForOthers is called when `work` calls exit(), and waits for the pool's other threads.
    KNameThread(std::function<bool(KNameThread&)> work, std::function<void()> waitForOthers);

    const KRunnable* item = nullptr;   // the item that is running; guarded by the pool's mutex
    std::atomic_bool isExiting{false}; // the item has called exit()
    const std::function<void()> waitForOthers;

Q_SIGNALS:
    // Emitted when the thread ends because it had nothing to do for too long.
    void signalThreadFinished();

protected:
    void run() override;

private:
    const std::function<bool(KNameThread&)> m_work;
};

} // namespace corvane
