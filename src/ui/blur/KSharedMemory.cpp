/*
 * Shares one image between programs in a block of fixed size, with a header of 24 bytes before the
 * pixels. setImage() writes the header as stale, then the pixels, then the header as current, and
 * image() checks the header before it reads any pixels. None of these functions takes the lock, so
 * the caller must hold it throughout.
 */
#include "ui/blur/KSharedMemory.h"

#include "platform/krt/KProcessLock.h"

#include <QDateTime>

namespace {

constexpr char Key[] = "095E201B-8E77-477C-9F55-F499A7B3D3AA";
// In bytes. An image of 400 x 225 pixels, with 4 bytes each, just fits.
constexpr int PixelRoom = 360000;

bool isUsed(int format)
{
    return format == QImage::Format_RGB32 || format == QImage::Format_ARGB32_Premultiplied;
}

} // namespace

// The data before the pixels, which follow without gaps.
struct KSharedMemory::Header
{
    // Must stay first, because setStale() writes only the byte at offset 0.
    quint8 isStale;
    quint8 unused[3];
    quint32 width;
    quint32 height;
    quint32 format;
    qint64 time; // when the wallpaper was read, in milliseconds since 1970

    // Returns whether the values are plausible, because other programs may have written anything.
    bool isValid() const
    {
        // Each side is limited first, so that the 64-bit product can't overflow.
        return width > 0 && height > 0 && width <= PixelRoom && height <= PixelRoom &&
               quint64(width) * height * sizeof(QRgb) <= PixelRoom && isUsed(int(format));
    }
};

KSharedMemory::Lock::Lock(const std::atomic<bool>& isStopping)
    : m_lock(_XCreateKProcessLockInstance(QByteArray("kipc_systemmutex_").append(Key)))
{
    constexpr int step = 100;
    // Waits in steps of 100 ms to notice isStopping between them.
    for (int waited = 0; m_lock && !m_isHeld && !isStopping && waited < 5000; waited += step)
        m_isHeld = m_lock->lock(step);
}

KSharedMemory::Lock::~Lock()
{
    if (m_isHeld)
        m_lock->unlock();
}

KSharedMemory::KSharedMemory()
    : m_memory(0)
{
    static_assert(sizeof(Header) == 24);
    m_memory.setKey(Key);
    // New memory only contains zeros, which isn't a valid image.
    m_memory.create(int(sizeof(Header)) + PixelRoom, KSharedMemoryWrapper::ReadWrite);
}

void KSharedMemory::setStale()
{
    const quint8 isStale = 1;
    m_memory.write(&isStale, sizeof isStale, 0);
}

QImage KSharedMemory::image(qint64 changeTime)
{
    Header header;
    if (m_memory.read(&header, sizeof header, 0) != sizeof header || !header.isValid())
        return {};
    if (header.isStale) {
        constexpr int justNow = 1000;
        const qint64 age = QDateTime::currentMSecsSinceEpoch() - header.time;
        // Another program may have made the image after the same change, before it was marked
        // here. For a change at 5000 and an image from 5200, the image is accepted at 5900 (age
        // 700) but not at 6300 (age 1100). A negative age means that the clock was set back.
        if (age < 0 || age >= justNow || header.time < changeTime)
            return {};
        header.isStale = 0;
        m_memory.write(&header, sizeof header, 0);
    }
    QImage image(int(header.width), int(header.height), QImage::Format(header.format));
    const int size = int(image.sizeInBytes());
    return m_memory.read(image.bits(), size, sizeof header) == size ? image : QImage();
}

bool KSharedMemory::setImage(const QImage& image, qint64 time)
{
    // The time 0 makes the age far more than a second, so image() rejects the unfinished image.
    Header header{1, {}, quint32(image.width()), quint32(image.height()), quint32(image.format()), 0};
    if (!header.isValid())
        return false;
    // If the program is killed in between, the image isn't valid.
    const int size = int(image.sizeInBytes());
    if (m_memory.write(&header, sizeof header, 0) != sizeof header ||
        m_memory.write(image.constBits(), size, sizeof header) != size)
        return false;
    header.isStale = 0;
    header.time = time;
    return m_memory.write(&header, sizeof header, 0) == sizeof header;
}
