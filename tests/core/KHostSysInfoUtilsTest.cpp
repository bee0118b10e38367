/*
 * Checks the facts collected about the host and the list of its screens. Requests for details are
 * asynchronous: a call starts the work, a signal announces the answer, and the getters return the
 * new values after that. The screen tests place simulated screens around the primary one and
 * compare real pixels with the units of widgets. The last test covers a named mutex that is
 * visible by name while it is held.
 */
#include "core/KHostSysInfoUtils.h"

#include "core/KDisplayInfo.h"
#include "core/KRspSamplerHelper.h"
#include "runtime/sharing/KWinSystemMutex.h"
#include "support/ExtraScreen.h"
#include "support/GuiTest.h"
#include "support/PlatformName.h"

#include <QScreen>
#include <QStorageInfo>
#include <QTemporaryDir>

#include <unistd.h>

namespace {

void writeMebibytes(const QString& path, int count)
{
    QDir().mkpath(QFileInfo(path).path());
    QFile file(path);
    // resize() sets the length without writing data. A failed assertion leaves just this helper,
    // and the calling test goes on.
    ASSERT_TRUE(file.open(QFile::WriteOnly) && file.resize(count * 1024 * 1024));
}

class HostFacts : public support::GuiTest
{
protected:
    HostFacts()
    {
        QObject::connect(&host, &KHostSysInfoUtils::detailInfoRequired, [this] { ++answers; });
    }

    void require(bool force = false)
    {
        // The count is taken before the request, so the wait ends with a new answer and not with
        // an earlier one.
        const int before = answers;
        host.requireDetailInfo(0, force);
        EXPECT_TRUE(host.isDetailInfoRequiring());
        EXPECT_TRUE(waitFor([&] { return answers > before; }));
        EXPECT_FALSE(host.isDetailInfoRequiring());
    }

    KHostSysInfoUtils host;
    int answers = 0;
};

// Tests with a second screen to the right of the first, at 1.5 times its scale.
class MixedScreens : public support::GuiTest
{
protected:
    // The members are initialised in this order and each uses those above it; host comes last,
    // when both screens exist.
    const QRect first = QGuiApplication::primaryScreen()->geometry();
    // QRect::topRight() is the last pixel inside the rectangle, so one more step to the right
    // reaches the neighbour.
    const QPoint corner = first.topRight() + QPoint(1, 0);
    const support::ExtraScreen scaled{{corner, QSize(1280, 720)}, 1.5};
    KHostSysInfoUtils host;
};

} // namespace

TEST_F(HostFacts, AreThoseOfThisMachine)
{
    // Nothing is known before the first request.
    EXPECT_EQ(host.systemName(), "");
    require();
    const double memory = double(::sysconf(_SC_PHYS_PAGES)) * double(::sysconf(_SC_PAGESIZE));
    EXPECT_NEAR(host.sizeUnitNameRemoved(host.memoryTotalSize()).toDouble(), memory / 1024 / 1024 / 1024,
                0.1);
    const double disk = double(QStorageInfo::root().bytesTotal());
    EXPECT_NEAR(host.sizeUnitNameRemoved(host.sysDriveTotalSize()).toDouble(), disk / 1024 / 1024 / 1024,
                0.5);
    for (const QString& fact : {host.systemName(), host.systemBuild(), host.systemVersion(),
                                host.systemArch(), host.systemOSlaunge(), host.cpuName(), host.cpuMaxClock(),
                                host.memoryUsedSize(), host.sysDriveName(), host.sysDriveUsedSize()})
        EXPECT_FALSE(fact.isEmpty());
    EXPECT_TRUE(host.timeZoneCaption().startsWith("(UTC")) << host.timeZoneCaption().toStdString();
    EXPECT_EQ(host.gpuName(host.gpuCount()), "");
    EXPECT_EQ(host.gpuName(-1), "");
}

TEST_F(HostFacts, IncludeOneDriveAndOneFolderOfTheCallersChoice)
{
    const QTemporaryDir folder;
    writeMebibytes(folder.filePath("one"), 1);
    writeMebibytes(folder.filePath("below/.two"), 2);
    // Not part of the total: 1 + 2 = 3, so the hidden file counts but the content of the hidden
    // folder does not.
    writeMebibytes(folder.filePath(".hidden/four"), 4);
    // A link back to the top, which would make a search that follows links endless.
    QFile::link(folder.path(), folder.filePath("below/circle"));

    host.setExtraDriveName("/proc/");
    host.setSizeCalcPath(folder.path());
    require();
    EXPECT_EQ(host.extraDirectoryTotalSize(), "3MB");
    EXPECT_EQ(host.extraDriveName(), "/proc");
    // /proc has no capacity to report, so the number is replaced by a question mark. The trailing
    // slash of its name is gone as well.
    EXPECT_EQ(host.extraDriveTotalSize(), "?GB");
    host.setExtraDriveName(host.driveNameFromPath(folder.path()));
    EXPECT_EQ(host.extraDriveTotalSize(), "") << "that was another drive's";
    require();
    EXPECT_TRUE(host.extraDriveTotalSize().endsWith("GB"));
    EXPECT_EQ(host.driveNameFromPath("docs/a.txt"), "");

    // The size is cached until the caller requests a new one.
    writeMebibytes(folder.filePath("three"), 3);
    require();
    EXPECT_EQ(host.extraDirectoryTotalSize(), "3MB");
    // The forced request counts again and finds 1 + 2 + 3 = 6.
    require(true);
    EXPECT_EQ(host.extraDirectoryTotalSize(), "6MB");
}

TEST_F(MixedScreens, AreListedInTheirPixelsAndInThoseOfWidgets)
{
    bool isListed = false;
    QObject::connect(&host, &KHostSysInfoUtils::screenInfoRequired, [&] { isListed = true; });
    host.requireScreenInfo(-1, false);
    EXPECT_TRUE(waitFor([&] { return isListed; }));
    ASSERT_EQ(host.screenCount(), 2);
    EXPECT_EQ(host.screenRect(0, false), first);
    // The size in pixels is 1280 * 1.5 by 720 * 1.5, while the corner is the same in both units.
    EXPECT_EQ(host.screenRect(1, false), QRect(corner, QSize(1920, 1080)));
    EXPECT_EQ(host.screenRect(1, true), QRect(corner, QSize(1280, 720)));
    EXPECT_EQ(host.screenRect(2, true), QRect());
    EXPECT_DOUBLE_EQ(host.screenDpi(1), 1.5);
    EXPECT_DOUBLE_EQ(host.screenPrimaryDpi(), 1);
    // 1900 lies beyond the 1280 units of widgets but within the 1920 pixels, so the position is
    // taken in pixels.
    EXPECT_EQ(host.screenDpiAwareIndexForPos(corner + QPoint(1900, 10)), 1);
    EXPECT_EQ(host.screenDpiAwareIndexForPos({-5, 10}), -1);

    {
        const support::ExtraScreen below({first.bottomLeft() + QPoint(0, 1), first.size()});
        // A projector shows the same content at a lower resolution.
        const support::ExtraScreen duplicate({first.topLeft(), first.size() * 0.8});
        // Four screens exist, but the one that shares its corner with the first is a duplicate and
        // not counted.
        ASSERT_EQ(host.screenCount(), 3) << "the list follows changes";
        EXPECT_EQ(host.screenRect(1, false).topLeft(), first.bottomLeft() + QPoint(0, 1));
    }
    EXPECT_EQ(host.screenCount(), 2);
}

TEST_F(MixedScreens, RectanglesAreRescaledWhenTheyChangeOver)
{
    const QRect there(corner + QPoint(100, 100), QSize(300, 200));
    const QRect here(100, 100, 300, 200);
    EXPECT_EQ(host.screenDpiAwareAutoCalcRect(there, there, false), there);
    // Moving to the scaled screen multiplies position and size by 1.5: 100 becomes 150, 300
    // becomes 450 and 200 becomes 300.
    EXPECT_EQ(host.screenDpiAwareAutoCalcRect(here, there, false), QRect(150, 150, 450, 300));
    const QRect nowhere(9000, 9000, 10, 10);
    // If either rectangle lies on no screen, there is no scale to convert with, and the first one
    // is returned unchanged.
    EXPECT_EQ(host.screenDpiAwareAutoCalcRect(nowhere, there, false), nowhere);
    EXPECT_EQ(host.screenDpiAwareAutoCalcRect(here, nowhere, false), here);
}

TEST_F(MixedScreens, TheDesktopIsExtendedOrDuplicated)
{
    KDisplayInfo display;
    EXPECT_EQ(display.getMode(), 4);
    const support::ExtraScreen duplicate({first.topLeft(), first.size() * 0.8});
    // The mode is remembered, so the new screen shows only after updateMode(). One duplicate is
    // then enough for mode 2, although the scaled screen still extends the desktop.
    EXPECT_EQ(display.getMode(), 4);
    display.updateMode();
    EXPECT_EQ(display.getMode(), 2);
}

TEST_F(MixedScreens, OnWaylandAScaledScreenEndsWhereTheNextBegins)
{
    const support::PlatformName wayland("wayland");
    // Hides the member of the same name, which still exists and is one of the four screens counted
    // below. At scale 2 its width in pixels would reach across the screen to its right, and that
    // must not be taken for a duplicate.
    const support::ExtraScreen scaled({first.bottomLeft() + QPoint(0, 1), first.size()}, 2);
    const support::ExtraScreen right({first.bottomLeft() + QPoint(first.width(), 1), first.size()});
    KDisplayInfo display;
    display.updateMode();
    EXPECT_EQ(display.getMode(), 4);
    host.requireScreenInfo(-1, true);
    EXPECT_EQ(host.screenCount(), 4);
}

TEST(NamedMutex, IsAbsentUntilAProgramHoldsIt)
{
    EXPECT_TRUE(namedMutexAbsent("Global\\setup"));
    KWinSystemMutex mutex("setup");
    ASSERT_TRUE(mutex.lock(-1));
    EXPECT_FALSE(namedMutexAbsent("Global\\setup"));
    // The mutex was made without a prefix and is found under both.
    EXPECT_FALSE(namedMutexAbsent("Local\\setup"));
    // Releasing is enough; the object itself still exists when the name is reported absent.
    mutex.unlock();
    EXPECT_TRUE(namedMutexAbsent("Global\\setup"));
}
