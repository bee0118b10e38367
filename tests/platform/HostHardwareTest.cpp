/*
 * Checks what is read about the hardware from the files of a Linux system. Each test builds a root
 * folder of its own with the few files that the kernel and udev would offer there, and passes it
 * to the class under test, so the expected values are those written by the test.
 */
#include "platform/HostHardware.h"

#include "platform/HardwareIdentity.h"
#include "support/OtherMachine.h"

#include <gtest/gtest.h>

#include <QSysInfo>

using Hardware = ::testing::Test;

TEST_F(Hardware, TellsWhatTheSystemAndItsDeviceServiceKnow)
{
    const support::OtherMachine machine;
    machine.write("sys/class/dmi/id/board_vendor", "Quokka\n");
    machine.write("sys/class/dmi/id/board_name", "B-12\n");
    // The kernel states kilohertz, the result is in megahertz: 3600000 becomes 3600.
    machine.write("sys/devices/system/cpu/cpu0/cpufreq/cpuinfo_max_freq", "3600000\n");
    machine.write("proc/meminfo", "MemTotal:       16384 kB\nMemFree:  1 kB\nMemAvailable:    4096 kB\n");
    const QString slots = "sys/bus/pci/devices/";
    // PCI classes that start with 03 are displays. The network device with class 02 further down
    // must therefore not be listed.
    machine.write(slots + "0000:00:02.0/class", "0x030000\n");
    machine.write("run/udev/data/+pci:0000:00:02.0",
                  "I:1\nE:ID_VENDOR_FROM_DATABASE=Quokka\nE:ID_MODEL_FROM_DATABASE=Eye 7 [Pro]\n");
    machine.write("sys/bus/pci/drivers/eye/new_id", "");
    // The driver's name is the last part of the link's target. The version of the running kernel
    // is added to it.
    machine.link("sys/bus/pci/drivers/eye", slots + "0000:00:02.0/driver");
    machine.write(slots + "0000:00:1f.6/class", "0x020000\n");
    machine.write(slots + "0000:01:00.0/class", "0x030200\n");
    machine.write(slots + "0000:01:00.0/vendor", "0x1234\n");
    // Without names from udev, the two numbers serve as the name. They lose the 0x but keep
    // leading zeros: 1234:0abc.
    machine.write(slots + "0000:01:00.0/device", "0x0abc\n");
    machine.write(slots + "0000:01:00.0/mem_info_vram_total", "8589934592\n");

    // Slot 1 is empty and is left out, so slot 2 becomes the second module. Its type "Unknown"
    // turns into an empty text.
    machine.write("run/udev/data/+dmi:id", "E:MEMORY_DEVICE_0_TYPE=DDR4\nE:MEMORY_DEVICE_0_SPEED_MTS=2666\n"
                                           "E:MEMORY_DEVICE_1_PRESENT=0\nE:MEMORY_DEVICE_2_TYPE=Unknown\n");

    const platform::HostHardware hardware(machine.root());
    const auto modules = hardware.memoryModules();
    ASSERT_EQ(modules.size(), 2) << "without the empty slot";
    EXPECT_EQ(modules[0].type, "DDR4");
    EXPECT_EQ(modules[0].speed, 2666);
    EXPECT_EQ(modules[1].type, "");
    EXPECT_EQ(hardware.mainBoard(), "Quokka B-12");
    EXPECT_EQ(hardware.processorSpeed(), 3600);
    EXPECT_EQ(hardware.memory().total, 16384 * 1024);
    EXPECT_EQ(hardware.memory().available, 4096 * 1024);
    const auto adapters = hardware.graphicsAdapters();
    ASSERT_EQ(adapters.size(), 2);
    EXPECT_EQ(adapters[0].name, "Quokka Eye 7 [Pro]");
    EXPECT_EQ(adapters[0].driver, "eye " + QSysInfo::kernelVersion());
    EXPECT_EQ(adapters[1].name, "1234:0abc");
    EXPECT_EQ(adapters[1].memory, 8589934592);
}

TEST_F(Hardware, TheDiskIsFoundUnderEncryptionAndVolumes)
{
    const support::OtherMachine machine;
    const QString disk = "sys/devices/pci0000:00/0000:00:17.0/ata1/block/sda";
    machine.write(disk + "/dev", "8:0\n");
    machine.write(disk + "/device/model", "Quokka HDD\n");
    machine.write(disk + "/sda3/partition", "3\n");
    // The name of this file comes from the number of the disk: b for a block device, then 8:0 as
    // in its dev file.
    machine.write("run/udev/data/b8:0", "E:ID_SERIAL_SHORT=WD-77\nE:ID_REVISION=01.0\n");
    const QString volumes = "sys/devices/virtual/block/";
    machine.link(disk + "/sda3", volumes + "dm-0/slaves/sda3");
    machine.link(volumes + "dm-0", volumes + "dm-1/slaves/dm-0");
    // The search starts here: 254:1 is dm-1, which lies on dm-0, which lies on the partition sda3.
    // The identity belongs to the disk sda above that.
    machine.link(volumes + "dm-1", "sys/dev/block/254:1");

    const platform::DiskIdentity found = platform::HardwareIdentity(machine.root()).diskOf(makedev(254, 1));
    EXPECT_EQ(found.model, "Quokka HDD");
    EXPECT_EQ(found.firmware, "01.0");
    EXPECT_EQ(found.serial, "WD-77");
}

TEST_F(Hardware, OnlyABatteryOfTheMachineItselfMakesItPortable)
{
    const support::OtherMachine machine;
    // The same object is asked three times while files are added, so it has to look again at each
    // call.
    const platform::HostHardware hardware(machine.root());
    EXPECT_FALSE(hardware.hasBattery());
    machine.write("sys/class/power_supply/AC/type", "Mains\n");
    machine.write("sys/class/power_supply/hidpp_battery_0/type", "Battery\n");
    // This scope marks the battery of an attached device, such as a mouse, which doesn't make the
    // computer portable.
    machine.write("sys/class/power_supply/hidpp_battery_0/scope", "Device\n");
    EXPECT_FALSE(hardware.hasBattery());
    // A battery without a scope counts as the machine's own.
    machine.write("sys/class/power_supply/BAT0/type", "Battery\n");
    EXPECT_TRUE(hardware.hasBattery());
}
