#pragma once

#include "platform/Export.h"
#include "runtime/sharing/KSharedMemoryWrapper.h"

#include <QImage>

#include <atomic>
#include <memory>

class IKProcessLockInstance;

// The blurred wallpaper in memory that the suite's programs share. The first program that needs it creates
// it. It exists while any program uses it. Use from one thread at a time, and only while its lock is held.
class CORVANE_EXPORT KSharedMemory
{
public:
    // A lock that excludes other programs. The constructor waits for up to 5 seconds, or until isStopping is
    // set.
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

    // Marks the image as out of date, because the wallpaper has changed.
    void setStale();
    // Returns the image, or a null one if there is none or it is out of date. An image that was created after
    // changeTime, in milliseconds since 1970, is up to date.
    QImage image(qint64 changeTime);
    // Stores the image. `time` is when reading the wallpaper began, in milliseconds since 1970. Returns false
    // if the image has more than 90,000 pixels or isn't in the format that the blur produces.
    bool setImage(const QImage& image, qint64 time);

private:
    struct Header;

    KSharedMemoryWrapper m_memory;
};
