#pragma once

#include <QSemaphore>
#include <QThread>

#include <memory>

namespace corvane {

class KRunnable;
class KThreadPool;

// A worker of KThreadPool, which owns it and joins it once it has ended.
class KNameThread : public QThread
{
    Q_OBJECT

public:
    explicit KNameThread(KThreadPool* pool);

    // The pool's notes, guarded by its mutex: what the worker runs now, and whether it was taken from the
    // sleepers.
    const KRunnable* item = nullptr;
    bool isCalled = false;
    // Wakes it. Released without the mutex, since that is a system call, and perhaps when the worker has
    // already come and gone.
    const std::shared_ptr<QSemaphore> call = std::make_shared<QSemaphore>();

Q_SIGNALS:
    // The worker had nothing to do for too long and leaves.
    void signalThreadFinished();

protected:
    void run() override;

private:
    KThreadPool* m_pool;
};

} // namespace corvane
