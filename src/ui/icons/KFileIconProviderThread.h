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
    bool isBySuffix = false; // by its name only, whatever the file is
};
Q_DECLARE_METATYPE(KFileIconProviderTask)

// Finds out how the desktop's icon theme calls the icons of files, one after the other: a file may lie on a
// drive that doesn't answer. The icons themselves belong to the GUI thread.
class KFileIconProviderThread : public QThread
{
    Q_OBJECT

public:
    KFileIconProviderThread();

    // The best name first.
    static QStringList iconNames(const QFileInfo& fileInfo, bool isBySuffix);

    void enqueue(const KFileIconProviderTask& task);
    // What still waits is dropped. A thread that hangs is left alone and stays.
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
