#pragma once

#include <QThread>

#include <condition_variable>

namespace corvane {

class KRunnable;
class KThreadPool;

// A worker of KThreadPool, which owns it and joins it once it has ended.
class KNameThread : public QThread
{
    Q_OBJECT

public:
    explicit KNameThread(KThreadPool* pool);

    // The pool's notes, guarded by its mutex: what the worker runs now, and how it is woken.
    const KRunnable* item = nullptr;
    std::condition_variable call;
    bool isCalled = false;

Q_SIGNALS:
    // The worker had nothing to do for too long and leaves.
    void signalThreadFinished();

protected:
    void run() override;

private:
    KThreadPool* m_pool;
};

} // namespace corvane
