#pragma once

#include "platform/Export.h"
#include "runtime/sharing/KSharedMemoryWrapper.h"

#include <QImage>

#include <atomic>
#include <memory>

class IKProcessLockInstance;

// The blurred wallpaper, which the programs of the suite share: the first that needs it makes it. It is there
// as long as one of them holds it. Used by one thread at a time, and only under its lock.
class CORVANE_EXPORT KSharedMemory
{
public:
    // Keeps other programs out while it lives. Waits 5 s at most, and no longer once isStopping is set.
    class CORVANE_EXPORT Lock
    {
    public:
        explicit Lock(const std::atomic<bool>& isStopping);
        ~Lock();
        Q_DISABLE_COPY(Lock)

        bool isHeld() const { return m_isHeld; }

    private:
        const std::unique_ptr<IKProcessLockInstance> m_lock;
        bool m_isHeld = false;
    };

    KSharedMemory();

    // The wallpaper has changed: the picture is to be made anew.
    void setStale();
    // Null when there is none that can be used. A stale one is as good as new when the wallpaper was read for
    // it just now, after the change at that time in milliseconds since 1970.
    QImage image(qint64 changeTime);
    // With the time at which the wallpaper was about to be read: what changed later isn't in it. False for
    // one with more than 90,000 pixels or another format than the blur makes.
    bool setImage(const QImage& image, qint64 time);

private:
    struct Header;

    KSharedMemoryWrapper m_memory;
};
