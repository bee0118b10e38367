/*
 * Checks how the dialog's position is stored, read back and fitted to the screens. Values go
 * through the settings in both directions: tests either write the texts themselves and load them,
 * or save a geometry and load it again.
 */
#include "filedialog/DialogGeometry.h"

#include "platform/krt/settings.h"
#include "support/ExtraScreen.h"
#include "support/GuiTest.h"

#include <QScreen>

namespace {

class DialogGeometryTest : public support::GuiTest
{
protected:
    // Both texts have the form x:y:width:height. An empty one stands for a rectangle that hasn't
    // been stored.
    static DialogGeometry loadFrom(const QString& window, const QString& restore = QString())
    {
        krt::KCommonSettings settings;
        settings.beginGroup("FileDialog");
        settings.setValue("FileDialogGeometry", window);
        settings.setValue("FileDialogRestore", restore);
        return DialogGeometry::load();
    }

    // Covers x from 2000 to 4000 and y from 0 to 1400. The expected values below follow from these
    // edges.
    const support::ExtraScreen large{QRect(2000, 0, 2000, 1400)};
    const QSize least = DialogGeometry::minimumSize();
};

TEST_F(DialogGeometryTest, BeginsInTheMiddleOfTheScreen)
{
    const QRect screen = QGuiApplication::primaryScreen()->availableGeometry();
    const DialogGeometry first = DialogGeometry::load();
    EXPECT_EQ(first.window.size(), least.boundedTo(screen.size()));
    EXPECT_LE((first.window.center() - screen.center()).manhattanLength(), 2);
    EXPECT_FALSE(first.isMaximized);
}

TEST_F(DialogGeometryTest, RestoresTheLastPosition)
{
    DialogGeometry last;
    last.window = QRect(2100, 50, 1000, 700);
    last.restore = QRect(2200, 60, 1100, 800);
    last.isMaximized = true;
    last.save();
    const DialogGeometry next = DialogGeometry::load();
    EXPECT_EQ(next.window, last.window);
    EXPECT_EQ(next.restore, last.restore);
    EXPECT_TRUE(next.isMaximized);
}

TEST_F(DialogGeometryTest, StaysOnItsScreenAndLargeEnough)
{
    // The upper left corner stays.
    EXPECT_EQ(loadFrom("2300:100:500:700").window, QRect(QPoint(2300, 100), QSize(least.width(), 700)));
    EXPECT_EQ(loadFrom("", "2300:100:500:300").restore, QRect(QPoint(2300, 100), least));
    // 3500 + 1000 and 900 + 700 are beyond 4000 and 1400, so the rectangle is moved to (3000, 700)
    // and keeps its size. The next one is larger than the screen and is cut to it.
    EXPECT_EQ(loadFrom("3500:900:1000:700").window, QRect(3000, 700, 1000, 700));
    EXPECT_EQ(loadFrom("2000:0:3000:2000").window, QRect(2000, 0, 2000, 1400));
    // A rectangle of a disconnected screen, and an invalid one.
    const QRect screen = QGuiApplication::primaryScreen()->availableGeometry();
    for (const char* const text : {"9000:9000:1000:700", "1:2:3", "a:b:c:d"})
        EXPECT_TRUE(screen.contains(loadFrom(text).window.center())) << text;
}

TEST_F(DialogGeometryTest, IsntStoredIfOnlyLargerTextHasChangedIt)
{
    DialogGeometry last = loadFrom("", "2000:0:1000:700");
    last.restore = QRect(2100, 50, 1200, 800);
    // The width 1200 equals the given one, so it counts as caused by the text and the stored 1000
    // is kept. The height 800 differs from 819, so it is stored.
    last.save({1200, 819});
    // The user has changed the position and the height.
    EXPECT_EQ(DialogGeometry::load().window, QRect(2100, 50, 1000, 800));
}

} // namespace
