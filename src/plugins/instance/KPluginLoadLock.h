#pragma once

#include "platform/Export.h"

#include <QObject>

#include <memory>

// A named lock that the user's programs of the suite share, for work that takes too long to block for. If
// another program has the lock, locked() is emitted when it becomes available. Use from one thread only.
class CORVANE_EXPORT KPluginLoadLock : public QObject
{
    Q_OBJECT

public:
    explicit KPluginLoadLock(QObject* parent = nullptr);
    // Releases the lock.
    ~KPluginLoadLock() override;

    // Returns whether the lock is held. If `name` differs from the previous one, the previous lock is
    // released. Names are case-insensitive.
    bool lock(const QString& name);
    void unlock();
    bool isLocked() const;
    // Returns false if the lock can't be created. Then locked() is never emitted.
    bool isPossible() const;
    // Sets whether lock() gives up if another program has the lock, instead of waiting for it.
    void setOnceLock(bool isOnce);

Q_SIGNALS:
    // Emitted when the lock has been acquired after lock() returned false.
    void locked();

protected:
    void timerEvent(QTimerEvent* event) override;

private:
    struct Private;
    const std::unique_ptr<Private> d;
};
