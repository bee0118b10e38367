#pragma once

#include "platform/Export.h"

#include <QObject>

#include <memory>

// A lock by name among all programs of the suite that the user runs, for what takes too long to wait for. Who
// doesn't get it at once is told by locked() when it is theirs. It belongs to one thread.
class CORVANE_EXPORT KPluginLoadLock : public QObject
{
    Q_OBJECT

public:
    explicit KPluginLoadLock(QObject* parent = nullptr);
    // Gives the lock up.
    ~KPluginLoadLock() override;

    // True when the lock is held on return. Another name gives the old one up; letter case doesn't make a
    // name another.
    bool lock(const QString& name);
    void unlock();
    bool isLocked() const;
    // False when no such lock can be had at all: then locked() never comes.
    bool isPossible() const;
    // Whether a lock that somebody else holds is left alone instead of waited for.
    void setOnceLock(bool isOnce);

Q_SIGNALS:
    // Only after lock() has answered false.
    void locked();

protected:
    void timerEvent(QTimerEvent* event) override;

private:
    struct Private;
    const std::unique_ptr<Private> d;
};
