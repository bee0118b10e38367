#include "services/telemetry/KHdidMgr.h"

#include "platform/krt/KProcessLock.h"
#include "platform/krt/krt.h"
#include "platform/krt/settings.h"
#include "services/telemetry/HdidQueries.h"
#include "support/OtherMachine.h"

#include <gtest/gtest.h>

#include <QCryptographicHash>
#include <QDateTime>

namespace {

constexpr int Minute = 60000;
constexpr char Serial[] = "S4EVNX0R123456";
constexpr char Address[] = "a0:36:9f:00:00:01";
constexpr char OtherAddress[] = "0a:36:9f:00:00:02";

QString digest(const char* text)
{
    return QCryptographicHash::hash(text, QCryptographicHash::Md5).toHex();
}

class DeviceIdentifier : public ::testing::Test
{
protected:
    DeviceIdentifier()
    {
        machine.setSystemDisk(Serial);
        machine.setAdapter("net0", Address);
    }

    // Returns the identifier that a new program gets. Waits until the hardware has been examined.
    QString ask(HdidGeneration generation = HdidGeneration::Third) const
    {
        const QString identifier =
            KHdidMgr(generation, platform::HardwareIdentity(machine.root())).query(Minute);
        krt::clear();
        return identifier;
    }

    QString askOnTheNextDays()
    {
        krt::KCommonSettings().setValue("InfoHD3t", 0);
        ask();
        return ask();
    }

    support::OtherMachine machine;
};

} // namespace

TEST_F(DeviceIdentifier, IsMadeOfDiskAndAdapters)
{
    machine.setAdapter("net1", OtherAddress);
    // USB sticks and docks aren't part of the machine. Wireless adapters are used only if there are no
    // others.
    machine.setAdapter("dock", "00:00:00:00:00:03", "pci0000:00/0000:00:14.0/usb1/1-2");
    machine.setAdapter("wireless", "00:00:00:00:00:04", "pci0000:00/0000:00:14.3", true);
    machine.write("sys/devices/pci0000:00/0000:00:14.0/usb1/1-1/block/aaa/device/serial", "STICK");
    machine.link("sys/devices/pci0000:00/0000:00:14.0/usb1/1-1/block/aaa", "sys/block/aaa");

    const QString expected = digest("Quok3B2QS4EVNX0R123456      |0A-36-9F-00-00-02+A0-36-9F-00-00-01");
    for (const auto generation : {HdidGeneration::First, HdidGeneration::Second, HdidGeneration::Third})
        EXPECT_EQ(ask(generation), expected);
}

TEST_F(DeviceIdentifier, StaysAsLongAsAPartOfTheMachineDoes)
{
    struct Repair
    {
        const char* disk;
        const char* adapter;
        bool isKnown;
    };
    const Repair repairs[] = {
        {Serial, Address, true},
        {"NEW", Address, true},
        {Serial, OtherAddress, true},
        // If the disk has no serial number, other adapters don't change the identifier, because a notebook
        // has others in each dock.
        {"", nullptr, true},
        {"", OtherAddress, true},
        {"NEW", OtherAddress, false},
    };
    const QString identifier = ask();
    for (const Repair& repair : repairs) {
        machine.setSystemDisk(repair.disk);
        repair.adapter ? machine.setAdapter("net0", repair.adapter) : machine.removeAdapter("net0");
        EXPECT_EQ(askOnTheNextDays() == identifier, repair.isKnown) << "disk " << repair.disk;
    }
    krt::KCommonSettings record;
    record.beginGroup("khdinfo");
    EXPECT_TRUE(
        record.value("InfoHDModifiedType").toString().startsWith("hdidRecalByHdidIsVerifyNotSuccess|20"));
    EXPECT_NE(record.value("InfoLastHardInfo"), record.value("InfoCurHardInfo"));
}

TEST_F(DeviceIdentifier, OfTheSecondGenerationGoesOnInTheThird)
{
    const QString second = ask(HdidGeneration::Second);
    machine.setSystemDisk("NEW");
    machine.setAdapter("net0", OtherAddress);
    EXPECT_EQ(ask(), second);
    EXPECT_EQ(askOnTheNextDays(), second);
}

TEST_F(DeviceIdentifier, IsMadeWhenAnEarlierProgramEndedBeforeItCould)
{
    krt::KCommonSettings().setValue("InfoHD3t", QDateTime::currentDateTimeUtc().date().day());
    EXPECT_EQ(ask().size(), 32);
}

TEST_F(DeviceIdentifier, IsTheStoredOneWhileAnotherProgramLooks)
{
    const std::unique_ptr<IKProcessLockInstance> other(
        _XCreateKProcessLockInstance("_KHDID3MGR_3E67DFEF-DF4E-4CC6-9413-5F71C7C96C04"));
    ASSERT_TRUE(other->lock());
    EXPECT_EQ(KHdidMgr(HdidGeneration::Third).query(1), "");
    krt::KCommonSettings().setValue("InfoHD3_C", "stored");
    EXPECT_EQ(KHdidMgr(HdidGeneration::Third).query(1), "stored");
}

TEST(DeviceIdentifierQueries, FillTheBufferThatTheyGet)
{
    krt::KCommonSettings settings;
    for (const char* key : {"InfoHDt", "InfoHD2t", "InfoHD3t"})
        settings.setValue(key, QDateTime::currentDateTimeUtc().date().day());
    settings.setValue("InfoHD", "first");
    settings.setValue("InfoHD2", "second");
    settings.setValue("InfoHD3_C", "third");

    wchar_t buffer[5] = L"----";
    EXPECT_EQ(hdidQueryToBuffer(nullptr, 5), 0);
    EXPECT_EQ(hdidQueryToBuffer(buffer, 0), 0);
    EXPECT_STREQ(buffer, L"----");
    EXPECT_EQ(hdid1QueryToBuffer(buffer, 5), 1);
    EXPECT_STREQ(buffer, L"firs");
    EXPECT_EQ(hdid2QueryToBuffer(buffer, 5), 1);
    EXPECT_STREQ(buffer, L"thir");
}
