/*
 * Finds the icon names of files on a worker thread. enqueue() adds a task under the mutex and
 * wakes run(), which takes the tasks in order and emits iconGot() with the names. iconNames() uses
 * no members, so it can also be called without a thread.
 */
#include "ui/icons/KFileIconProviderThread.h"

#include <QMimeDatabase>

namespace {

constexpr int LongestWait = 2000;

}

KFileIconProviderThread::KFileIconProviderThread()
{
    // A queued connection, which carries iconGot() to another thread, can only copy registered
    // argument types.
    qRegisterMetaType<KFileIconProviderTask>();
}

// Checks the file itself, because folders, links and programs can't be recognised by name.
QStringList KFileIconProviderThread::iconNames(const QFileInfo& fileInfo, bool isBySuffix)
{
    const QMimeDatabase types;
    const bool isByFile =
        !isBySuffix && (fileInfo.isDir() || fileInfo.isSymLink() || fileInfo.isExecutable());
    const QList<QMimeType> found = isByFile ? QList<QMimeType>{types.mimeTypeForFile(fileInfo)}
                                            : types.mimeTypesForFileName(fileInfo.fileName());
    const QMimeType type = found.value(0, types.mimeTypeForName("application/octet-stream"));
    return {type.iconName(), type.genericIconName()};
}

void KFileIconProviderThread::enqueue(const KFileIconProviderTask& task)
{
    const std::lock_guard lock(m_mutex);
    m_tasks.push_back(task);
    m_changed.notify_one();
}

void KFileIconProviderThread::stop(KFileIconProviderThread* thread)
{
    {
        const std::lock_guard lock(thread->m_mutex);
        thread->m_isStopping = true;
        thread->m_changed.notify_one();
    }
    // Deleting a QThread that is still running would abort the program.
    if (thread->wait(LongestWait))
        delete thread;
}

void KFileIconProviderThread::run()
{
    std::unique_lock lock(m_mutex);
    while (true) {
        m_changed.wait(lock, [this] { return m_isStopping || !m_tasks.empty(); });
        // Checked before the queue, so that stop() doesn't wait for pending tasks.
        if (m_isStopping)
            return;
        const KFileIconProviderTask task = m_tasks.front();
        m_tasks.pop_front();
        // Unlocked during the lookup, so that a slow file doesn't block enqueue() on the calling
        // thread.
        lock.unlock();
        Q_EMIT iconGot(task, iconNames(task.fileInfo, task.isBySuffix));
        lock.lock();
    }
}

#include "moc_KFileIconProviderThread.cpp"
