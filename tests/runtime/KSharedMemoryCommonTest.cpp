#include "runtime/sharing/KSharedMemoryCommon.h"

#include "platform/RuntimeFolder.h"
#include "support/ChildProcess.h"
#include "support/FullDisk.h"

#include <gmock/gmock.h>

#include <QDir>

#include <csignal>
#include <cstring>
#include <unistd.h>

namespace {

constexpr int ReadOnly = IKSharedMemoryWrapper::ReadOnly;
constexpr int ReadWrite = IKSharedMemoryWrapper::ReadWrite;

QStringList leftFiles()
{
    return QDir(platform::runtimeFolder() + "/shared").entryList(QDir::Files);
}

} // namespace

TEST(KSharedMemoryCommon, HandsDataToWhoKnowsTheName)
{
    const QString name = KSharedMemoryCommon::createUniqueName();
    KSharedMemoryCommon writer(name);
    ASSERT_TRUE(writer.create(10, ReadWrite));
    EXPECT_EQ(writer.size(), 10);
    EXPECT_EQ(writer.KSharedMemoryWrapper::read(4, 0), QByteArray("\x0a\0\0\0", 4));
    EXPECT_TRUE(writer.writeLocked("0123456789", 10, 0, 1000));
    EXPECT_FALSE(writer.writeLocked("abcdefghijklmnopqrst", 20, 0, 1000)) << "only ten bytes fit";

    KSharedMemoryCommon reader(name);
    ASSERT_TRUE(reader.attach(ReadOnly));
    EXPECT_EQ(reader.size(), 10);
    EXPECT_EQ(reader.dataSize(), 10);
    EXPECT_EQ(reader.read(3, 4), "abc");
    EXPECT_EQ(reader.read(100, -1), "defghij");
    EXPECT_EQ(std::memcmp(reader.constData(), "abcdefghij", 10), 0);
    EXPECT_EQ(reader.data(), nullptr);
    EXPECT_EQ(reader.write("x", 1, 4), 0);
}

TEST(KSharedMemoryCommon, BelievesNoLengthBeyondTheMemory)
{
    KSharedMemoryCommon writer("bounds");
    ASSERT_TRUE(writer.create(10, ReadWrite));
    EXPECT_FALSE(writer.setDataSize(11));
    EXPECT_FALSE(writer.writeLocked("xxxx", 4, -2, 0));
    writer.writeLocked("head", 4, -1, 0);
    EXPECT_EQ(writer.dataSize(), 10) << "the header was overwritten";

    for (const QByteArray& header : {QByteArray("\xff\xff\xff\x7f", 4), QByteArray("\xff\xff\xff\xff", 4)}) {
        ASSERT_EQ(writer.write(header, 4, 0), 4);
        KSharedMemoryCommon reader("bounds");
        const bool isLength = header[3] == '\x7f';
        EXPECT_EQ(reader.attach(ReadWrite), isLength);
        EXPECT_EQ(reader.dataSize(), isLength ? 10 : -1);
        EXPECT_EQ(reader.read(1 << 30, 4).size(), isLength ? 10 : 0);
    }
    for (const char* name : {"", "../escaped", "a\\b"})
        EXPECT_FALSE(KSharedMemoryCommon(name).create(10, ReadWrite)) << name;
}

TEST(KSharedMemoryCommon, VanishesWithItsLastHolder)
{
    for (const bool onDisk : {false, true}) {
        KSharedMemoryCommon first("holders");
        KSharedMemoryCommon second("holders");
        first.setBackedByFile(onDisk);
        second.setBackedByFile(onDisk);
        ASSERT_TRUE(first.create(10, ReadWrite) && second.attach(ReadOnly));
        first.detach();
        EXPECT_TRUE(first.attach(ReadOnly));
        first.detach();
        second.detach();
        EXPECT_FALSE(first.attach(ReadOnly));
    }
    EXPECT_EQ(leftFiles(), QStringList());

    int ready[2];
    ASSERT_EQ(::pipe(ready), 0);
    const pid_t holder = support::inProcess([&] {
        KSharedMemoryCommon memory("killed");
        (void)!::write(ready[1], memory.create(10, ReadWrite) ? "y" : "n", 1);
        ::pause();
    });
    char answer;
    ASSERT_EQ(::read(ready[0], &answer, 1), 1);
    KSharedMemoryCommon reader("killed");
    EXPECT_TRUE(reader.attach(ReadOnly));
    reader.detach();
    ::kill(holder, SIGKILL);
    support::wait(holder);
    EXPECT_FALSE(reader.attach(ReadOnly));
    EXPECT_EQ(leftFiles(), QStringList());
}

TEST(KSharedMemoryCommon, StaysForItsReceiverWhenItsMakerAttachedToo)
{
    const QString name = KSharedMemoryCommon::createUniqueName();
    {
        KSharedMemoryCommon maker(name);
        ASSERT_TRUE(maker.create(5, ReadWrite) && maker.attach(ReadWrite));
        ASSERT_TRUE(maker.writeLocked("hello", 5, 0, 1000));
    }
    KSharedMemoryCommon receiver(name);
    ASSERT_TRUE(receiver.attach(ReadOnly));
    EXPECT_EQ(receiver.read(5, 4), "hello");
}

TEST(KSharedMemoryCommon, TellsWhyThereIsNoRoom)
{
    const support::FullDisk disk(4096);
    KSharedMemoryCommon memory("large");
    EXPECT_FALSE(memory.create(100'000, ReadWrite));
    EXPECT_EQ(memory.lastError(), EFBIG);
    EXPECT_EQ(leftFiles(), QStringList());
}
