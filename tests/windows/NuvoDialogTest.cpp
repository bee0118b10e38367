/*
 * Takes dialogs from construction through the first show to dragging and closing, and compares
 * what a user would see with fixed numbers. Those numbers rest on a frameless subclass whose
 * widget is 10 pixels larger than its frame on each side. Tests on the plain fixture send events
 * straight to widgets, while those on the desktop fixture need a window manager for stacking and
 * moving. Focus depends on activation, so tests that need it wait for that first.
 */
#include "ui/windows/NuvoDialog.h"

#include "DialogTest.h"
#include "support/ExtraScreen.h"
#include "support/VirtualDisplay.h"
#include "ui/controls/NuvoCloseButton.h"
#include "ui/theme/IKThememLoader.h"
#include "ui/windows/NuvoDialogButtonBox.h"

#include <QLabel>
#include <QLineEdit>
#include <QPointer>
#include <QPushButton>
#include <QScreen>
#include <QVBoxLayout>
#include <QWindow>
#include <QX11Info>

namespace {

using support::press;
using support::sendMouse;

// Gives the tests known numbers: a frame of 300 by 200 plus a shadow margin of 10 on each side
// makes a widget of 320 by 220.
class Dialog : public NuvoDialog
{
public:
    explicit Dialog(QWidget* parent = nullptr)
        : NuvoDialog(parent, Qt::FramelessWindowHint)
    {
        setFrameSize({300, 200});
    }
    int initCount = 0;

protected:
    void init() override { ++initCount; }
};

class NuvoDialogTest : public DialogTest
{};

TEST_F(NuvoDialogTest, BuildsItsContentsOnceAndLeavesRoomForItsShadow)
{
    Dialog dialog;
    EXPECT_EQ(dialog.initCount, 0);
    EXPECT_EQ(dialog.size(), QSize(320, 220));
    // The frame leaves out the shadow, so a frame at (50, 60) means a widget at (40, 50).
    dialog.moveFrame({50, 60});
    EXPECT_EQ(dialog.pos(), QPoint(40, 50));
    dialog.show();
    dialog.hide();
    // The second show must not build the contents again.
    dialog.show();
    EXPECT_EQ(dialog.initCount, 1);
    // The close button is 4 pixels inside the contents' corner, also after a resize.
    const auto* close = dialog.findChild<NuvoCloseButton*>();
    ASSERT_TRUE(close && close->isVisible());
    // 319 is the last column of the 320 wide widget and 10 its shadow margin, which gives 304. The
    // top is the same margin plus 4.
    EXPECT_EQ(close->geometry().topRight(), QPoint(319 - 10 - 5, 14));
    dialog.setFrameSize({500, 200});
    EXPECT_EQ(close->geometry().topRight(), QPoint(519 - 10 - 5, 14));
    const QImage picture = dialog.grab().toImage();
    // The widget is now 520 wide, so column 260 is in the middle of the contents, while column 5
    // is in the margin, where the background must shine through.
    EXPECT_EQ(picture.pixelColor(260, 100), KDrawHelper::getCommonLayerThemeColor());
    EXPECT_LT(picture.pixelColor(5, 100).alpha(), 255);
    // A skin can have deeper shadows.
    skin.getTheme()->setUserHint("NuvoDialog", "shadow-blur-radius", 30);
    Q_EMIT skin.skinChanged();
    // The widget stays 520 wide when the margin grows to 30, so the contents shrink and the button
    // moves inwards to column 484 and row 34.
    EXPECT_EQ(close->geometry().topRight(), QPoint(519 - 30 - 5, 34));
}

// Without the frameless hint the dialog has no margin of its own, so its contents colour must
// reach the edge.
TEST_F(NuvoDialogTest, FillsTheWindowManagersFrame)
{
    NuvoDialog dialog;
    EXPECT_TRUE(dialog.shadowContentsMargins().isNull());
    dialog.show();
    const QImage picture = dialog.grab().toImage();
    EXPECT_EQ(picture.pixelColor(2, 2), picture.pixelColor(picture.rect().center()));
    dialog.setShadowMargin(10);
    EXPECT_EQ(dialog.shadowContentsMargins(), QMargins(10, 10, 10, 10));
}

// The position is worked out again at each show until somebody moves the dialog, so it has to
// follow the parent's move by (200, 100).
TEST_F(NuvoDialogTest, OpensOverItsParentEachTimeUnlessItWasMoved)
{
    QWidget parent;
    parent.setGeometry(0, 0, 600, 500);
    parent.show();
    Dialog dialog(&parent);
    dialog.show();
    const QPoint first = dialog.pos();
    dialog.hide();
    parent.move(200, 100);
    dialog.show();
    EXPECT_EQ(dialog.pos(), first + QPoint(200, 100));
    // The layout determines the size when the dialog opens.
    Dialog small(&parent);
    auto* const layout = new QVBoxLayout(&small);
    layout->setSizeConstraint(QLayout::SetFixedSize);
    layout->addWidget(new QLabel("Loading"));
    small.show();
    // The sizes differ but the parent is the same, so the middles agree only if the layout has set
    // the final size before the position is computed.
    const auto middle = [](const QWidget& widget) {
        return widget.pos() + QPoint(widget.width() / 2, widget.height() / 2);
    };
    EXPECT_EQ(middle(small), middle(dialog));
    dialog.move(5, 6);
    dialog.hide();
    dialog.show();
    EXPECT_EQ(dialog.pos(), QPoint(5, 6));
}

TEST_F(NuvoDialogTest, IsNotLargerThanTheScreen)
{
    for (const Qt::WindowType type : {Qt::Dialog, Qt::FramelessWindowHint}) {
        NuvoDialog dialog(nullptr, type);
        dialog.resize(5000, 5000);
        dialog.show();
        // Only the contents have to fit the screen. The shadow may reach beyond it, so its margins
        // are taken off first.
        const QRect contents = dialog.geometry() - dialog.shadowContentsMargins();
        const QRect screen = dialog.screen()->availableGeometry();
        EXPECT_LE(contents.bottom(), screen.bottom());
        EXPECT_LE(contents.width(), screen.width());
    }
}

TEST_F(NuvoDialogTest, MayBeAsLargeAsTheScreenOnWhichItOpens)
{
    QWidget parent;
    parent.show();
    const support::ExtraScreen large(QRect(2000, 0, 3000, 2000));
    NuvoDialog dialog(&parent);
    // The dialog ends at column 4600 and row 1600, inside the large screen. The size limit must
    // come from this screen and not from the parent's.
    const QRect place(2100, 100, 2500, 1500);
    dialog.setGeometry(place);
    dialog.show();
    EXPECT_EQ(dialog.geometry(), place);
}

TEST_F(NuvoDialogTest, MayBeDeletedWhenItsCloseButtonIsPressed)
{
    const QPointer<Dialog> dialog = new Dialog;
    dialog->show();
    // This destroys the dialog and its button while click() is still running, so neither may use
    // its members after the signal. The QPointer turns null on destruction.
    QObject::connect(dialog, &NuvoDialog::defaultCloseBtnClicked, [&] { delete dialog; });
    dialog->findChild<NuvoCloseButton*>()->click();
    EXPECT_FALSE(dialog);
}

TEST_F(NuvoDialogTest, ReturnPressesTheDefaultButtonWherever)
{
    Dialog dialog;
    auto* layout = new QVBoxLayout(&dialog);
    auto* editor = new QLineEdit;
    auto* first = new NuvoButton("First");
    auto* second = new NuvoButton("Second");
    for (QWidget* widget : std::initializer_list<QWidget*>{editor, first, second})
        layout->addWidget(widget);
    QStringList clicked;
    for (NuvoButton* button : {first, second})
        QObject::connect(button, &NuvoButton::clicked, [&, button] { clicked.append(button->text()); });
    second->setDefault(true);
    dialog.show();
    EXPECT_FALSE(first->isDefault());
    // The key goes to the dialog and not to a button, so the dialog has to find its default button
    // itself.
    press(&dialog, Qt::Key_Return);
    press(&dialog, Qt::Key_Enter, Qt::KeypadModifier);
    EXPECT_EQ(clicked, QStringList({"Second", "Second"}));
    // A disabled default button is not replaced by another one, and the dialog stays open.
    second->setEnabled(false);
    press(&dialog, Qt::Key_Return);
    EXPECT_EQ(clicked.size(), 2);
    EXPECT_TRUE(dialog.isVisible());
}

// Mixes NuvoButton with Qt's own buttons, since either kind could claim to be the default. The
// helpers add their buttons below the field and return the one that Return has to press.
TEST_F(NuvoDialogTest, ReturnPressesTheDefaultButtonAmongTheToolkitsAndQts)
{
    const auto addStandardBox = [](Dialog* dialog) -> QAbstractButton* {
        dialog->layout()->addWidget(new NuvoButton("Delete all"));
        auto* const box = new QDialogButtonBox(QDialogButtonBox::Ok);
        dialog->layout()->addWidget(box);
        return box->button(QDialogButtonBox::Ok);
    };
    const auto addOwnBox = [](Dialog* dialog) -> QAbstractButton* {
        dialog->layout()->addWidget(new QPushButton("Delete all"));
        auto* const box = new NuvoDialogButtonBox;
        box->setStandardButtons(QDialogButtonBox::Ok);
        dialog->layout()->addWidget(box);
        return box->button(QDialogButtonBox::Ok);
    };
    // With no box to name an accept button, the first button in the layout is expected to win.
    const auto addFirstOfTwo = [](Dialog* dialog) -> QAbstractButton* {
        auto* const ok = new NuvoButton("OK");
        dialog->layout()->addWidget(ok);
        dialog->layout()->addWidget(new QPushButton("Cancel"));
        return ok;
    };
    for (const auto& addButtons : std::initializer_list<std::function<QAbstractButton*(Dialog*)>>{
             addStandardBox, addOwnBox, addFirstOfTwo}) {
        Dialog dialog;
        auto* const field = new QLineEdit;
        (new QVBoxLayout(&dialog))->addWidget(field);
        const QAbstractButton* const ok = addButtons(&dialog);
        const QString name = ok->text();
        QStringList clicked;
        for (QAbstractButton* const button : dialog.findChildren<QAbstractButton*>())
            QObject::connect(button, &QAbstractButton::clicked,
                             [&, button] { clicked.append(button->text()); });
        dialog.show();
        dialog.activateWindow();
        // Keyboard focus moves only within an active window, so the setFocus() calls below need
        // this wait.
        ASSERT_TRUE(waitFor([&] { return dialog.isActiveWindow(); }));
        press(field, Qt::Key_Return);
        // Also after the user has been at the other button.
        dialog.layout()->itemAt(1)->widget()->setFocus();
        // A focused button may become the default, so coming back to the field must restore the
        // earlier choice.
        field->setFocus();
        press(field, Qt::Key_Return);
        EXPECT_EQ(clicked, QStringList({name, name}));
    }
}

TEST_F(NuvoDialogTest, ReturnLeavesTheButtonsOfOtherWindowsAlone)
{
    Dialog dialog;
    // The tool is a child of the first dialog, so a search through all descendants would also find
    // its button. The search has to stop at windows.
    Dialog tool(&dialog);
    NuvoButton button("Delete", &tool);
    int clicks = 0;
    QObject::connect(&button, &NuvoButton::clicked, [&] { ++clicks; });
    dialog.show();
    tool.show();
    ASSERT_TRUE(button.isDefault());
    press(&dialog, Qt::Key_Return);
    EXPECT_EQ(clicks, 0);
    press(&tool, Qt::Key_Return);
    EXPECT_EQ(clicks, 1);
}

TEST_F(NuvoDialogTest, ReturnInALoneEditorDoesntCloseIt)
{
    Dialog dialog;
    auto* editor = new QLineEdit;
    (new QVBoxLayout(&dialog))->addWidget(editor);
    dialog.show();
    // A line edit hands Return on to its window, which must not close for want of a button. Escape
    // goes the same way but does close it.
    press(editor, Qt::Key_Return);
    EXPECT_TRUE(dialog.isVisible());
    press(editor, Qt::Key_Escape);
    EXPECT_FALSE(dialog.isVisible());
}

TEST_F(NuvoDialogTest, IsMovedByItsEmptyPlaces)
{
    Dialog dialog;
    auto* caption = new QLabel("caption", &dialog);
    caption->setGeometry(20, 20, 100, 30);
    dialog.move(100, 100);
    dialog.show();
    // There is no window manager, so the dialog moves itself.
    const auto drag = [&](const QPoint& from) {
        const QPoint start = dialog.pos();
        QWidget* widget = dialog.childAt(from) ? dialog.childAt(from) : &dialog;
        const QPoint position = widget->mapFrom(&dialog, from);
        sendMouse(widget, QEvent::MouseButtonPress, position);
        sendMouse(widget, QEvent::MouseMove, position + QPoint(30, 20));
        // A dialog that followed the pointer by (30, 20) has it at the old local position again,
        // so the release repeats the position of the press.
        sendMouse(widget, QEvent::MouseButtonRelease, position);
        return dialog.pos() - start;
    };
    EXPECT_EQ(drag({200, 150}), QPoint(30, 20));
    EXPECT_EQ(drag({3, 150}), QPoint()) << "by its shadow";
    EXPECT_EQ(drag({50, 30}), QPoint()) << "by a child";
    dialog.addChildToDragArea(caption);
    EXPECT_EQ(drag({50, 30}), QPoint(30, 20));
    dialog.setAreaDragable(false);
    EXPECT_EQ(drag({200, 150}), QPoint());
}

TEST_F(NuvoDialogTest, AButtonBoxHasOneMajorButton)
{
    Dialog dialog;
    NuvoDialogButtonBox box(&dialog);
    EXPECT_FALSE(box.buttonSize().isValid());
    box.setStandardButtons(QDialogButtonBox::Ok | QDialogButtonBox::Cancel);
    NuvoButton* ok = box.button(QDialogButtonBox::Ok);
    NuvoButton* cancel = box.button(QDialogButtonBox::Cancel);
    EXPECT_EQ(box.standardButton(cancel), QDialogButtonBox::Cancel);
    EXPECT_EQ(box.acceptButtons(), QList<QAbstractButton*>({ok}));
    EXPECT_GE(cancel->sizeHint().width(), cancel->fontMetrics().horizontalAdvance(cancel->text()));
    dialog.show();
    // The accept button is the default once the dialog is shown. The look follows the default, so
    // the two class names swap when Cancel takes over.
    EXPECT_TRUE(ok->isDefault());

    const auto look = [](const NuvoButton* button) { return button->property("themeClassName").toString(); };
    EXPECT_EQ(look(ok), "NuvoButton_Text_Major");
    EXPECT_EQ(look(cancel), "NuvoButton_Text_Assist");
    cancel->setDefault(true);
    EXPECT_EQ(look(ok), "NuvoButton_Text_Assist");
    EXPECT_EQ(look(cancel), "NuvoButton_Text_Major");

    // A button may be deleted from outside, so the box has to forget it, or button() would return
    // a dangling pointer.
    delete ok;
    EXPECT_EQ(box.button(QDialogButtonBox::Ok), nullptr);
}

// The box picks a default only if the dialog has none, and a plain QPushButton outside the box
// counts as one.
TEST_F(NuvoDialogTest, AButtonBoxLeavesADefaultButtonAlone)
{
    Dialog dialog;
    QPushButton other("Other", &dialog);
    other.setDefault(true);
    NuvoDialogButtonBox box(&dialog);
    box.setStandardButtons(QDialogButtonBox::Ok);
    dialog.show();
    EXPECT_TRUE(other.isDefault());
    EXPECT_FALSE(box.button(QDialogButtonBox::Ok)->isDefault());
}

// Base classes are built in this order and destroyed in reverse, so the managed display exists
// before DialogTest and outlives it.
class DialogOnDesktop : public support::ManagedDisplay, public DialogTest
{
protected:
    // Returns the position of the window's frame in the stack of windows, from the bottom.
    static int levelOf(const QWidget& window)
    {
        xcb_connection_t* connection = QX11Info::connection();
        const auto root = xcb_window_t(QX11Info::appRootWindow());
        const auto treeOf = [&](xcb_window_t id) {
            return std::unique_ptr<xcb_query_tree_reply_t, decltype(&std::free)>(
                xcb_query_tree_reply(connection, xcb_query_tree(connection, id), nullptr), &std::free);
        };
        auto frame = xcb_window_t(window.winId());
        // A window manager may wrap the window in a frame, and only children of the root can be
        // compared in its stack. The loop climbs until the parent is the root, or stops where a
        // query fails.
        for (auto tree = treeOf(frame); tree && tree->parent != root; tree = treeOf(frame))
            frame = tree->parent;
        const auto all = treeOf(root);
        const xcb_window_t* first = xcb_query_tree_children(all.get());
        return int(std::find(first, first + xcb_query_tree_children_length(all.get()), frame) - first);
    }
};

TEST_F(DialogOnDesktop, LiesOverItsParentAndIsMovedByTheWindowManager)
{
    QWidget parent;
    parent.setGeometry(100, 100, 800, 600);
    parent.show();
    ASSERT_TRUE(waitFor([&] { return parent.isActiveWindow(); }));
    Dialog dialog(&parent);
    dialog.show();
    ASSERT_TRUE(waitFor([&] { return dialog.isActiveWindow() && dialog.windowHandle()->isExposed(); }));
    EXPECT_TRUE(parent.geometry().contains(dialog.geometry()));
    // Without a compositing manager, the dialog has no shadow around its contents.
    EXPECT_FALSE(dialog.mask().contains(QPoint(5, 100)));
    // Even a raised and active parent must stay below its dialog.
    parent.raise();
    parent.activateWindow();
    ASSERT_TRUE(waitFor([&] { return parent.isActiveWindow(); }));
    EXPECT_GT(levelOf(dialog), levelOf(parent));

    support::Mouse mouse;
    const QPoint start = dialog.pos();
    dragOnDesktop(mouse, dialog.mapToGlobal({150, 100}), {80, 60});
    EXPECT_TRUE(waitFor([&] { return dialog.pos() == start + QPoint(80, 60); }));
    EXPECT_EQ(dialog.size(), QSize(320, 220));
}

TEST_F(DialogOnDesktop, StaysInItsPlaceInsideAnotherWindow)
{
    QWidget parent;
    parent.setGeometry(300, 200, 600, 400);
    Dialog dialog(&parent);
    // These flags make the dialog an ordinary child, placed relative to its parent. Centred in 600
    // by 400 it would be at (140, 90), so (50, 40) shows that it was left alone.
    dialog.setWindowFlags(Qt::Widget);
    dialog.move(50, 40);
    dialog.winId(); // has a native window of its own from now on
    parent.show();
    ASSERT_TRUE(waitFor([&] { return parent.isActiveWindow(); }));
    dialog.hide();
    dialog.show();
    QCoreApplication::processEvents();
    EXPECT_EQ(dialog.pos(), QPoint(50, 40));
}

TEST_F(NuvoDialogTest, KeepsAnEarlierDefaultButton)
{
    Dialog dialog;
    auto* const remove = new NuvoButton("Delete");
    auto* const ok = new NuvoButton("OK");
    auto* const field = new QLineEdit;
    ok->setDefault(true);
    auto* const layout = new QVBoxLayout(&dialog);
    for (QWidget* const widget : std::initializer_list<QWidget*>{field, remove, ok})
        layout->addWidget(widget);
    dialog.show();
    dialog.activateWindow();
    ASSERT_TRUE(waitFor([&] { return dialog.isActiveWindow(); }));
    // Focus lends the default to this button for as long as it stays. Afterwards the default must
    // return to OK and not to Delete, though Delete comes first in the layout.
    remove->setFocus();
    EXPECT_TRUE(remove->isDefault());
    field->setFocus();
    EXPECT_TRUE(ok->isDefault());
    EXPECT_FALSE(remove->isDefault());
}

} // namespace
