#pragma once

#include "runtime/threads/KThreadTask.h"

#include <QThread>
#include <QVector>
#include <QWeakPointer>

#include <memory>

// Runs functions on a thread of its own, or on any thread with an event loop, immediately or after a delay.
// With the returned canceller, a function can be cancelled before it starts, or be told to stop. Any thread
// can post functions, but none while the poster is being deleted.
//
// To save when the program ends, wait for the future of KThreadPool::run() in closeEvent(), because functions
// that still wait here are dropped. quit() sends no closeEvent(), so call closeAllWindows() instead.
//
// A function may wait for a call to a window only with Qt::BlockingQueuedConnection. Calls for a window that
// is being deleted are dropped, and any other way of waiting would then never end.
//
// An object that has a poster must delete it first in its destructor, because posted calls may run meanwhile.
class CORVANE_EXPORT KThreadTaskPoster : public QObject
{
    Q_OBJECT

public:
    using Canceller = QSharedPointer<KThreadTaskCanceller>;

    explicit KThreadTaskPoster(QObject* parent = nullptr);
    // Cancels the functions that wait for the object's own thread, and waits for the one that is running. On
    // the GUI thread, runs posted calls meanwhile if the function waits for them. A blocking call can then
    // overtake queued calls for other objects, so use one object for both if their order matters. When the
    // program ends, waits 30 s at most. See corvane::awaitThreads().
    ~KThreadTaskPoster() override;

    Canceller postTask(KThreadTask::Function function, const KThreadTaskLocation& location = {});
    Canceller postDelayTask(KThreadTask::Function function, int milliseconds,
                            const KThreadTaskLocation& location = {});

    static Canceller postThreadTask(KThreadTask::Function function, QThread* thread,
                                    const KThreadTaskLocation& location = {});
    static Canceller postThreadDelayTask(KThreadTask::Function function, int milliseconds, QThread* thread,
                                         const KThreadTaskLocation& location = {});
    // Runs the function on the GUI thread. If it uses a widget, store the widget in a QPointer, because it
    // may be deleted first.
    static Canceller postMainThreadTask(KThreadTask::Function function,
                                        const KThreadTaskLocation& location = {});
    static Canceller postMainThreadDelayTask(KThreadTask::Function function, int milliseconds,
                                             const KThreadTaskLocation& location = {});

private:
    std::unique_ptr<QThread> m_thread;
    QVector<QWeakPointer<std::atomic_bool>> m_ownFlags;
};
