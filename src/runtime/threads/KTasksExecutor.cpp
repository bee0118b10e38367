/*
 * Runs stored functions in the order they were added; flags in each entry make a later exec() skip
 * those already run.
 */
#include "runtime/threads/KTasksExecutor.h"

KTasksExecutor::KTask::KTask(std::function<void()> function)
    : m_function(std::move(function))
{}

void KTasksExecutor::KTask::exec()
{
    // m_running keeps a function that calls exec() again from re-entering itself.
    if (m_stop || m_done || m_running)
        return;
    m_running = true;
    m_function();
    m_running = false;
    m_done = true;
}

KTasksExecutor::KTasksExecutor(QObject* parent)
    : QObject(parent)
{}

void KTasksExecutor::addTask(KTask task)
{
    m_tasks.push_back(std::move(task));
}

void KTasksExecutor::exec()
{
    for (KTask& task : m_tasks)
        task.exec();
}

#include "moc_KTasksExecutor.cpp"
