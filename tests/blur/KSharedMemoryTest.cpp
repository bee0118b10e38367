/*
 * Tests the picture that programs share through one block of memory. Two KSharedMemory objects
 * play two programs, while writeHeader() writes raw header bytes into the block to produce states
 * that a plain setImage() wouldn't leave. The tests cover when a picture counts as outdated, which
 * headers and images are refused, and the lock that only one holder can have.
 */
#include "ui/blur/KSharedMemory.h"

#include <QDateTime>

namespace {

class KSharedMemoryTest : public ::testing::Test
{
protected:
    KSharedMemoryTest() { picture.fill(Qt::green); }

    // Writes the memory's header as another program would.
    void writeHeader(quint8 stale, const QVector<quint32>& sizeAndFormat, qint64 time)
    {
        KSharedMemoryWrapper memory(0);
        memory.setKey("095E201B-8E77-477C-9F55-F499A7B3D3AA");
        // The header takes 24 bytes: the stale mark at 0, width, height and format at 4 to 15, and
        // the time at 16 to 23. The other 360000 bytes are enough for 300 * 300 pixels of 4 bytes.
        ASSERT_TRUE(memory.create(360024, KSharedMemoryWrapper::ReadWrite));
        memory.write(&stale, 1, 0);
        memory.write(sizeAndFormat.constData(), 12, 4);
        memory.write(&time, 8, 16);
    }

    const qint64 now = QDateTime::currentMSecsSinceEpoch();
    QImage picture{300, 200, QImage::Format_RGB32};
    KSharedMemory mine;
    KSharedMemory other;
};

TEST_F(KSharedMemoryTest, APictureServesEveryProgramUntilItIsStale)
{
    EXPECT_TRUE(mine.image(0).isNull());
    ASSERT_TRUE(mine.setImage(picture, now));
    // While the picture isn't marked as stale, it is returned even for a time far later than its
    // own.
    EXPECT_EQ(other.image(now + 1000000), picture);
    // The wallpaper has changed while the image was created.
    mine.setStale();
    EXPECT_TRUE(other.image(now + 1).isNull());
}

TEST_F(KSharedMemoryTest, AnImageMustBeNewerThanTheLastChange)
{
    const QVector<quint32> size = {300, 200, QImage::Format_RGB32};
    const qint64 hour = 3600000;
    // With the stale mark set, a time one hour back and one an hour ahead are both refused,
    // although image(0) asks for no particular age.
    writeHeader(1, size, now - hour);
    EXPECT_TRUE(mine.image(0).isNull());
    writeHeader(1, size, now + hour);
    EXPECT_TRUE(mine.image(0).isNull());
    // Repeated, because on a busy machine a second may pass between the two calls.
    QImage found;
    while (found.isNull()) {
        writeHeader(1, size, QDateTime::currentMSecsSinceEpoch());
        found = mine.image(now);
    }
    EXPECT_EQ(found.size(), QSize(300, 200));
    EXPECT_FALSE(other.image(0).isNull());
}

TEST_F(KSharedMemoryTest, PicturesThatCannotBeAreRefused)
{
    // In order: an empty picture; one of 301 * 300 * 4 = 361200 bytes, more than the 360000
    // available; a width whose total of 2^34 bytes would wrap to 0 in 32 bits; a format with one
    // bit per pixel; and a number that is no QImage format.
    const QVector<quint32> headers[] = {{0, 0, 0},
                                        {301, 300, QImage::Format_RGB32},
                                        {0x80000000, 2, QImage::Format_RGB32},
                                        {10, 10, QImage::Format_Mono},
                                        {10, 10, 4000}};
    for (const auto& header : headers) {
        writeHeader(0, header, now);
        EXPECT_TRUE(mine.image(0).isNull()) << header[0];
    }
    EXPECT_FALSE(mine.setImage(QImage(301, 300, QImage::Format_RGB32), now));
    EXPECT_FALSE(mine.setImage(QImage(), now));
}

TEST_F(KSharedMemoryTest, OneProgramAtATimeHasIt)
{
    std::atomic<bool> isStopping = false;
    auto lock = std::make_unique<KSharedMemory::Lock>(isStopping);
    EXPECT_TRUE(lock->isHeld());
    // The flag is set before the second attempt, which then has to end without the lock while the
    // first is still held. Before the last attempt, the flag is cleared and the first lock given
    // back.
    isStopping = true;
    EXPECT_FALSE(KSharedMemory::Lock(isStopping).isHeld());
    isStopping = false;
    lock.reset();
    EXPECT_TRUE(KSharedMemory::Lock(isStopping).isHeld());
}

} // namespace
