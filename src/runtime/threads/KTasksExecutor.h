#pragma once

#include "platform/Export.h"

#include <QObject>

#include <functional>
#include <list>

// Runs a list of functions one after another in the thread that calls exec(), each of them once.
class CORVANE_EXPORT KTasksExecutor : public QObject
{
    Q_OBJECT

public:
    // Copied into the executor: what happens to the caller's object afterwards doesn't reach the copy.
    class CORVANE_EXPORT KTask
    {
    public:
        explicit KTask(std::function<void()> function);

        // The function is skipped.
        void setStop() { m_stop = true; }
        void exec();

    private:
        bool m_stop = false;
        bool m_running = false;
        bool m_done = false;
        std::function<void()> m_function;
    };

    explicit KTasksExecutor(QObject* parent = nullptr);

    void addTask(KTask task);

public Q_SLOTS:
    void exec();

private:
    // A list, because a running function may add tasks.
    std::list<KTask> m_tasks;
};
