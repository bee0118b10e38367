#pragma once

#include "runtime/threads/KThreadTask.h"

#include <QSet>
#include <QThread>
#include <QVector>
#include <QWeakPointer>

#include <memory>

// Runs functions on a thread of its own, or on any thread that has an event loop, now or after a delay. The
// returned canceller keeps a function from starting; one that runs already may look at its flag. Delayed
// posts need an event loop in the calling thread too. Owned by the thread that posts through it.
class CORVANE_EXPORT KThreadTaskPoster : public QObject
{
    Q_OBJECT

public:
    using Canceller = QSharedPointer<KThreadTaskCanceller>;

    explicit KThreadTaskPoster(QObject* parent = nullptr);
    // Cancels what the poster's own thread still has to do and waits for the function that runs at the
    // moment, but for 1 s only when the program ends; see corvane::awaitThreads().
    ~KThreadTaskPoster() override;

    Canceller postTask(KThreadTask::Function function, const KThreadTaskLocation& location = {});
    Canceller postDelayTask(KThreadTask::Function function, int milliseconds,
                            const KThreadTaskLocation& location = {});

    static Canceller postThreadTask(KThreadTask::Function function, QThread* thread,
                                    const KThreadTaskLocation& location = {});
    static Canceller postThreadDelayTask(KThreadTask::Function function, int milliseconds, QThread* thread,
                                         const KThreadTaskLocation& location = {});
    // Runs the function on the GUI thread. A widget that it uses may be deleted by then: hold it in a
    // QPointer.
    static Canceller postMainThreadTask(KThreadTask::Function function,
                                        const KThreadTaskLocation& location = {});
    static Canceller postMainThreadDelayTask(KThreadTask::Function function, int milliseconds,
                                             const KThreadTaskLocation& location = {});

private Q_SLOTS:
    void onDelayRunBegin(KThreadTask* task);

private:
    void remember(const KThreadTask& task);

    std::unique_ptr<QThread> m_thread;
    QSet<KThreadTask*> m_waiting; // delayed tasks that have not begun
    QVector<QWeakPointer<std::atomic_bool>> m_ownFlags;
};
