#pragma once

#include <QThread>

namespace corvane {

class KRunnable;
class KThreadPool;

// A worker of KThreadPool, which owns it and joins it once it has ended.
class KNameThread : public QThread
{
    Q_OBJECT

public:
    explicit KNameThread(KThreadPool* pool);

    // What the worker runs now, guarded by the pool's mutex.
    const KRunnable* item = nullptr;

Q_SIGNALS:
    // The worker had nothing to do for too long and leaves.
    void signalThreadFinished();

protected:
    void run() override;

private:
    KThreadPool* m_pool;
};

} // namespace corvane
