#pragma once

#include <QThread>

#include <functional>

namespace corvane {

class KRunnable;

// A worker of KThreadPool, which owns it and joins it once it has ended.
class KNameThread : public QThread
{
    Q_OBJECT

public:
    // work is the worker's whole life. Returns whether the worker ended for want of work.
    explicit KNameThread(std::function<bool(KNameThread&)> work);

    const KRunnable* item = nullptr; // runs now; guarded by the pool's mutex

Q_SIGNALS:
    // Emitted when the worker had nothing to do for too long and leaves.
    void signalThreadFinished();

protected:
    void run() override;

private:
    const std::function<bool(KNameThread&)> m_work;
};

} // namespace corvane
