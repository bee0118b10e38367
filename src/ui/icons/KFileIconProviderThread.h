#pragma once

#include <QFileInfo>
#include <QMetaType>
#include <QPointer>
#include <QStringList>
#include <QThread>

#include <condition_variable>
#include <deque>
#include <mutex>

// A file whose icon is looked up in the background.
struct KFileIconProviderTask
{
    QPointer<QObject> observer;
    QFileInfo fileInfo;
    bool isBySuffix = false; // whether the icon depends only on the file's name
};
Q_DECLARE_METATYPE(KFileIconProviderTask)

// Looks up the names of files' icons in the desktop's theme, one after the other. This can take long, because
// a file can be on a drive that doesn't respond. Icons themselves can only be created on the GUI thread.
class KFileIconProviderThread : public QThread
{
    Q_OBJECT

public:
    KFileIconProviderThread();

    // Returns possible names of the icon, best first.
    static QStringList iconNames(const QFileInfo& fileInfo, bool isBySuffix);

    void enqueue(const KFileIconProviderTask& task);
    // Stops the thread and drops pending files. If the thread hangs, leaves it running and doesn't delete it.
    static void stop(KFileIconProviderThread* thread);

Q_SIGNALS:
    void iconGot(const KFileIconProviderTask& task, const QStringList& iconNames);

protected:
    void run() override;

private:
    std::mutex m_mutex;
    std::condition_variable m_changed;
    std::deque<KFileIconProviderTask> m_tasks;
    bool m_isStopping = false;
};
