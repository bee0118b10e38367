/*
 * Checks what the program reports about the device, its memory, touch support and full-screen
 * windows, against values read from the system or stored by the test. Two of the answers must stay
 * the same within a process, which is shown by changing the stored setting after the first call.
 * The full-screen test needs a window manager and waits for it to list the window.
 */
#include "core/DeviceInformation.h"

#include "core/KCCCommonSettings.h"
#include "core/iCorvaneCommon.h"
#include "platform/KHardwareInfo.h"
#include "platform/desktop/TopLevelWindows.h"
#include "platform/krt/settings.h"
#include "support/GuiTest.h"
#include "support/VirtualDisplay.h"

#include <QRegularExpression>
#include <QScreen>

#include <unistd.h>

using DeviceInformation = support::GuiTest;

namespace {

QString storedDeviceId()
{
    return krt::KHKSoftwareSettings(0, "roamingdevice").value("deviceid").toString();
}

} // namespace

TEST_F(DeviceInformation, TheDeviceIdentifierIsMadeOnceAndKept)
{
    const QString id = corvane::deviceID();
    EXPECT_TRUE(QRegularExpression("^UUID-[0-9A-F]{8}(-[0-9A-F]{4}){3}-[0-9A-F]{12}$").match(id).hasMatch())
        << id.toStdString();
    EXPECT_EQ(storedDeviceId(), id);
    krt::KHKSoftwareSettings(0, "roamingdevice").remove("deviceid");
    // The stored copy has just been removed, so the answer cannot come from there.
    EXPECT_EQ(corvane::deviceID(), id);
}

TEST_F(DeviceInformation, HardwareIsThatOfThisMachine)
{
    const KHardwareInfo* hardware = KHardwareInfo::instance();
    const double bytes = double(::sysconf(_SC_PHYS_PAGES)) * double(::sysconf(_SC_PAGESIZE));
    // A tolerance of one percent is left between the two sources.
    EXPECT_NEAR(hardware->totalMemory(0), bytes, bytes / 100);
    // The argument selects the unit, and each step from 2 to 3 divides by 1024.
    EXPECT_DOUBLE_EQ(hardware->totalMemory(3) * 1024, hardware->totalMemory(2));
    EXPECT_GT(hardware->availableMemory(0), 0);
    EXPECT_LT(hardware->availableMemory(0), hardware->totalMemory(0));
}

TEST_F(DeviceInformation, SettingsOverrideTheDetectedTouchSupport)
{
    KCCCommonSettings().setValue("touchSupportEnabled", true);
    EXPECT_TRUE(corvane::isTouchSupportEnabled());
    EXPECT_FALSE(corvane::isHighPrecisonTouchpadEnabled());
    KCCCommonSettings().setValue("touchSupportEnabled", false);
    EXPECT_TRUE(corvane::isTouchSupportEnabled()) << "computed once";
}

// Tests with a window manager, which lists the windows of all programs.
class FullScreenWindow : public support::ManagedDisplay, public support::GuiTest
{};

TEST_F(FullScreenWindow, IsFoundWithTheScreenThatItCovers)
{
    const auto& common = corvane::getCorvaneCommonInst();
    QWidget window;
    window.show();
    EXPECT_TRUE(waitFor([] { return !platform::topLevelWindows().isEmpty(); }));
    // An arbitrary rectangle that must be left untouched when no window is found. The handle may
    // be null if the caller does not want it.
    QRect screen(1, 2, 3, 4);
    EXPECT_FALSE(common.findFullScreenWindow(nullptr, &screen));
    EXPECT_EQ(screen, QRect(1, 2, 3, 4));

    window.showFullScreen();
    quint64 handle = 0;
    // Polled, because the window manager applies the full-screen state some time after the
    // request.
    EXPECT_TRUE(waitFor([&] { return common.findFullScreenWindow(&handle, &screen); }));
    EXPECT_EQ(handle, window.winId());
    EXPECT_EQ(screen, QGuiApplication::primaryScreen()->geometry());
}
