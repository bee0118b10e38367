#include "filedialog/FileDialogWindow.h"

#include "filedialog/DialogGeometry.h"
#include "filedialog/KFileDialogEx.h"
#include "platform/krt/settings.h"
#include "support/VirtualDisplay.h"
#include "windows/DialogTest.h"

#include <QScreen>
#include <QTemporaryDir>
#include <QWindow>

namespace {

// Runs the dialog on a display whose window manager moves and resizes windows.
class FileDialogWindowTest : public support::ManagedDisplay, public DialogTest
{
protected:
    FileDialogWindowTest()
    {
        FileDialogRequest request;
        request.title = "Open";
        request.initialDir = folder.path();
        dialog.prepare(request);
    }

    const QTemporaryDir folder;
    KFileDialogEx dialog;
};

TEST_F(FileDialogWindowTest, IsMovedResizedAndMaximised)
{
    QRect whole;
    QSize usual;
    {
        FileDialogWindow window(dialog, nullptr);
        window.show();
        ASSERT_TRUE(waitFor([&] { return window.isActiveWindow() && window.windowHandle()->isExposed(); }));
        const QRect frame = window.geometry().marginsRemoved(window.shadowContentsMargins());
        const QPoint start = window.pos();
        support::Mouse mouse;
        // A busy window manager can miss a drag. It reports the position when the move has ended.
        EXPECT_TRUE(waitFor([&] {
            dragOnDesktop(mouse, frame.topLeft() + QPoint(frame.width() / 2, 20), {-40, 50});
            return waitFor([&] { return window.pos() != start; }, 10000);
        }));
        EXPECT_TRUE(waitFor([&] { return window.pos() == start + QPoint(-40, 50); }));

        const QRect moved = window.geometry().marginsRemoved(window.shadowContentsMargins());
        dragOnDesktop(mouse, {moved.right(), moved.center().y()}, {60, 0});
        EXPECT_TRUE(waitFor([&] { return window.frameSize().width() == moved.width() + 60; }))
            << window.frameSize().width() << " " << moved.width();

        usual = window.geometry().marginsRemoved(window.shadowContentsMargins()).size();
        mouse.moveTo(window.geometry().topLeft() + QPoint(window.width() / 2, 30));
        // The second press is part of a double click, however long it takes.
        for (const int interval : {0, 60000}) {
            QApplication::setDoubleClickInterval(interval);
            mouse.press();
            waitFor([] { return false; }, 60);
            mouse.release();
            EXPECT_TRUE(waitFor([&] { return mouse.isFree(); }));
        }
        // The window manager changes the size and the position after the state, one after the other.
        whole = window.screen()->geometry();
        EXPECT_TRUE(waitFor([&] { return window.isMaximized() && window.geometry() == whole; }));
        window.cancel();
    }
    EXPECT_EQ(DialogGeometry::load().restore.size(), usual);
    // The next dialog opens maximised, too.
    FileDialogWindow next(dialog, nullptr);
    next.show();
    EXPECT_TRUE(waitFor([&] { return next.isMaximized() && next.geometry() == whole; }));
}

TEST_F(FileDialogWindowTest, OpensAsLargeAsBeforeInTheSuitesShell)
{
    // Other programs' dialogs are larger.
    krt::KCommonSettings().setValue("FileDialog/FileDialogRestore", "0:0:1000:700");
    dialog.options().quillMode = true;
    QWidget owner;
    // The user chooses larger text for a while.
    for (const double textScale : {1.1, 1.0, 1.0}) {
        skin.setFontScalingFactor(textScale);
        FileDialogWindow window(dialog, &owner);
        EXPECT_EQ(window.geometry().marginsRemoved(window.shadowContentsMargins()).size(),
                  DialogGeometry::minimumSize());
        window.cancel();
    }
}

TEST_F(FileDialogWindowTest, OutlivesItsOwner)
{
    auto owner = std::make_unique<QWidget>();
    owner->show();
    FileDialogWindow window(dialog, owner.get());
    window.show();
    EXPECT_EQ(window.windowHandle()->transientParent(), owner->windowHandle());
    owner.reset();
    EXPECT_TRUE(window.isVisible());
}

} // namespace
