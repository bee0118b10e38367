/*
 * Tests how a message box ends and which window it belongs to. The first test runs one box three
 * times, and the second compares the transient parents of boxes with and without a parent widget.
 */
#include "ui/windows/UpdateFullPacketMsgBox.h"

#include "DialogTest.h"
#include "ui/controls/CloseButton.h"

#include <QWindow>

namespace {

class UpdateFullPacketMsgBoxTest : public DialogTest
{};

TEST_F(UpdateFullPacketMsgBoxTest, EndsByEachOfItsButtonsAndByEscape)
{
    UpdateFullPacketMsgBox notice;
    EXPECT_EQ(run(notice, [&] { notice.findChild<CloseButton*>()->click(); }), QDialog::Rejected);
    EXPECT_EQ(run(notice, [&] { support::press(&notice, Qt::Key_Return); }), QDialog::Accepted);
    EXPECT_EQ(run(notice, [&] { support::press(&notice, Qt::Key_Escape); }), QDialog::Rejected);
}

TEST_F(UpdateFullPacketMsgBoxTest, SetOwnerWindowIsIgnoredWithAParent)
{
    QWidget owner;
    QWidget other;
    UpdateFullPacketMsgBox notice;
    // Calling winId() creates the owner's native window, so owner.windowHandle() isn't null in the
    // comparison.
    notice.setOwnerWindow(owner.winId());
    EXPECT_EQ(notice.windowHandle()->transientParent(), owner.windowHandle());
    UpdateFullPacketMsgBox child(&owner);
    child.setOwnerWindow(other.winId());
    // The box gets its native window by now at the latest, and showing it must keep the parent's
    // window as its owner.
    child.show();
    EXPECT_EQ(child.windowHandle()->transientParent(), owner.windowHandle());
}

} // namespace
