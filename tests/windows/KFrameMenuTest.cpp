/*
 * Tests a popup menu that is driven by mouse, keys and screen readers. The fixture opens a menu of
 * two items with a separator between them and records the text of each triggered action. Mouse
 * tests find an item by asking the menu what lies at a point. Placement tests leave out the
 * shadow, because the menu's geometry includes it.
 */
#include "ui/windows/KFrameMenu.h"

#include "DialogTest.h"
#include "ui/windows/KFrameMenuAction.h"
#include "ui/windows/NuvoBoxShadow.h"

#include <QAccessible>
#include <QAction>
#include <QScreen>

namespace {

class KFrameMenuTest : public DialogTest
{
protected:
    KFrameMenuTest()
    {
        first = menu.addAction("First");
        menu.addSeparator();
        second = menu.addAction("Second");
        for (QAction* action : {first, second})
            QObject::connect(action, &QAction::triggered, [=] { triggered.append(action->text()); });
        menu.popup({100, 100});
    }

    // Walks down the middle column to the first row that belongs to the action, then goes 10
    // pixels further, away from the item's edge. Items must be higher than that. Since it returns
    // a value, it can't use ASSERT and reports a miss with ADD_FAILURE.
    QPoint centerOf(const QAction* action) const
    {
        for (int y = 0; y < menu.height(); ++y) {
            const QPoint position(menu.width() / 2, y);
            if (menu.detectAction(position) == action)
                return position + QPoint(0, 10);
        }
        ADD_FAILURE() << "not in the menu";
        return {};
    }
    void click(const QAction* pressed, const QAction* released)
    {
        const QPoint from = centerOf(pressed);
        const QPoint to = centerOf(released);
        support::sendMouse(&menu, QEvent::MouseButtonPress, from);
        support::sendMouse(&menu, QEvent::MouseButtonRelease, to);
    }

    KFrameMenu menu;
    QAction* first;
    QAction* second;
    QStringList triggered;
};

TEST_F(KFrameMenuTest, TriggersTheItemThatWasPressedAndReleased)
{
    EXPECT_EQ(menu.geometry().marginsRemoved(menu.shadow()->shadowMargins()).topLeft(), QPoint(100, 104));
    // Neither a release on another item nor a click on a disabled one triggers anything, and the
    // menu stays open.
    click(first, second);
    second->setEnabled(false);
    click(second, second);
    EXPECT_TRUE(triggered.isEmpty());
    EXPECT_TRUE(menu.isVisible());
    click(first, first);
    EXPECT_EQ(triggered, QStringList("First"));
    EXPECT_FALSE(menu.isVisible());
}

TEST_F(KFrameMenuTest, KeysChooseAndScreenReadersHear)
{
    // With no current item, Up begins at the last one.
    support::press(&menu, Qt::Key_Up);
    EXPECT_EQ(menu.currentAction(), second);
    support::press(&menu, Qt::Key_Down);
    // The first Down wraps round to "First", the second skips the separator.
    support::press(&menu, Qt::Key_Down);
    EXPECT_EQ(menu.currentAction(), second) << "not the line between them";
    QAccessibleInterface* const heard = QAccessible::queryAccessibleInterface(&menu);
    ASSERT_TRUE(heard && heard->focusChild());
    EXPECT_EQ(heard->role(), QAccessible::PopupMenu);
    // Screen readers count the separator too, so "Second" has the index 2.
    EXPECT_EQ(heard->childCount(), 3);
    EXPECT_EQ(heard->focusChild()->text(QAccessible::Name), "Second");
    EXPECT_EQ(heard->indexOfChild(heard->focusChild()), 2);
    support::press(&menu, Qt::Key_Return);
    EXPECT_EQ(triggered, QStringList("Second"));
    EXPECT_FALSE(menu.isVisible());
    menu.popup({100, 100});
    support::press(&menu, Qt::Key_Escape);
    EXPECT_FALSE(menu.isVisible());
}

TEST_F(KFrameMenuTest, HidesWhenTheMouseHasLeftItForAWhile)
{
    menu.setAutoHide(true);
    menu.setAutoHideInterval(1);
    menu.setExtraValidRect({0, 0, 90, 90});
    int announced = 0;
    QObject::connect(&menu, &KFrameMenu::aboutAutoHide, [&] { ++announced; });
    // This point is outside the menu's panel but in the extra rectangle, which counts as part of
    // it.
    support::sendMouse(&menu, QEvent::MouseMove, menu.mapFromGlobal({50, 50}));
    EXPECT_EQ(announced, 0);
    support::sendMouse(&menu, QEvent::MouseMove, menu.mapFromGlobal({900, 700}));
    // A second move outside mustn't announce the hiding again.
    support::sendMouse(&menu, QEvent::MouseMove, menu.mapFromGlobal({900, 701}));
    EXPECT_EQ(announced, 1);
    EXPECT_TRUE(waitFor([&] { return !menu.isVisible(); }));
}

TEST_F(KFrameMenuTest, StaysOnTheScreen)
{
    const QRect screen = menu.screen()->availableGeometry();
    menu.hide();
    menu.popup(screen.bottomRight());
    // The shadow may reach over the screen's edge, the panel may not.
    const auto panel = [this] { return menu.geometry() - menu.shadow()->shadowMargins(); };
    EXPECT_TRUE(screen.contains(panel()));
    menu.hide();

    QWidget button(nullptr, Qt::FramelessWindowHint);
    // The button ends 29 rows above the screen's end, so a menu opened beneath it must move
    // without covering it.
    button.setGeometry(100, screen.bottom() - 60, 90, 32);
    button.show();
    menu.popup(button.mapToGlobal(QPoint(0, button.height())));
    EXPECT_TRUE(screen.contains(panel()));
    EXPECT_FALSE(panel().intersects(button.geometry()));
}

} // namespace
