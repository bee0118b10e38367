#pragma once

#include "platform/Export.h"

#include <QObject>

#include <functional>
#include <list>

// Calls a list of functions one after another, each of them once, on the thread that calls exec().
class CORVANE_EXPORT KTasksExecutor : public QObject
{
    Q_OBJECT

public:
    // A function with its state. The executor copies it, so later changes to the caller's object have no
    // effect.
    class CORVANE_EXPORT KTask
    {
    public:
        explicit KTask(std::function<void()> function);

        // Skips the function.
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
    // A list, because a function can add tasks while it runs.
    std::list<KTask> m_tasks;
};
