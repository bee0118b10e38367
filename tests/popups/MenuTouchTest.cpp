/*
 * Sends made-up touch, mouse and pen input to an open menu of ten items and checks which of them
 * are chosen. The fixture opens the menu before each test and appends the text of every triggered
 * action to one string, so a test can tell no choice, one choice and a double choice apart. Two
 * tests hide that menu first, to add a wide row or to try a tool tip instead.
 */
#include "support/ShippedSkin.h"
#include "support/Touch.h"
#include "ui/gestures/KxGesture.h"
#include "ui/popups/NuvoCompositeMenuAction.h"
#include "ui/popups/NuvoMenu.h"
#include "ui/popups/NuvoToolTip.h"

#include <QMouseEvent>

namespace {

class MenuTouchTest : public support::TouchTest
{
protected:
    MenuTouchTest()
    {
        for (int index = 0; index < 10; ++index)
            menu.addAction(QString::number(index));
        // The items are named after their index, so "4" means that item 4 was triggered once,
        // while a double trigger would give "44".
        QObject::connect(&menu, &QMenu::triggered, [this](QAction* action) { chosen += action->text(); });
        menu.popup(QPoint(50, 50));
    }

    QPoint centerOf(int item) const { return menu.actionGeometry(menu.actions()[item]).center(); }

    support::ShippedSkin skin;
    NuvoMenu menu{nullptr, NuvoMenu::NoDropShadow};
    QString chosen;
};

TEST_F(MenuTouchTest, APanChoosesNothingAndTheNextTapOneItem)
{
    swipe(&menu, centerOf(1), centerOf(8));
    EXPECT_EQ(menu.lastTriggeredGesture(), KxGesture::Pan);
    EXPECT_EQ(chosen, "");
    // The tap below needs an open menu, so the pan must not have closed it.
    ASSERT_TRUE(menu.isVisible());
    tap(&menu, centerOf(4));
    EXPECT_TRUE(waitFor([&] { return !menu.isVisible(); }));
    EXPECT_EQ(chosen, "4");
}

TEST_F(MenuTouchTest, TheMouseStillWorksAfterAPan)
{
    swipe(&menu, centerOf(1), centerOf(8));
    for (const QEvent::Type type :
         {QEvent::MouseMove, QEvent::MouseButtonPress, QEvent::MouseButtonRelease}) {
        const bool isMove = type == QEvent::MouseMove;
        // On release, the left button is still named as the cause, but the set of held buttons is
        // already empty.
        QMouseEvent event(type, centerOf(3), menu.mapToGlobal(centerOf(3)),
                          isMove ? Qt::NoButton : Qt::LeftButton,
                          type == QEvent::MouseButtonPress ? Qt::LeftButton : Qt::NoButton, Qt::NoModifier);
        QApplication::sendEvent(&menu, &event);
    }
    EXPECT_EQ(chosen, "3");
}

TEST_F(MenuTouchTest, AHeldPenChoosesOnce)
{
    pressWithPen(&menu, centerOf(4));
    hold();
    liftPen(&menu, centerOf(4));
    QCoreApplication::processEvents();
    EXPECT_EQ(chosen, "4");
}

TEST_F(MenuTouchTest, ARowOfSeveralPartsIsTappedAndNotPanned)
{
    menu.hide();
    // Destroyed before the fixture's menu, so the menu does not delete this stack object as its
    // child.
    NuvoCompositeMenuAction row(&menu);
    row.setText("Row");
    menu.addAction(&row);
    menu.popup(QPoint(50, 50));
    const QRect place = menu.actionGeometry(&row);
    const QPoint left(place.left() + 5, place.center().y());
    const QPoint right(place.right() - 5, place.center().y());
    swipe(&menu, left, right);
    EXPECT_EQ(chosen, "");
    tap(&menu, left);
    EXPECT_TRUE(waitFor([&] { return chosen == "Row"; }));
}

TEST_F(MenuTouchTest, NoToolTipAppearsUnderAFinger)
{
    menu.hide();
    QWidget anchor;
    show(anchor);
    NuvoToolTip toolTip(&anchor);
    toolTip.setDefaultText("Help");
    toolTip.popup(&anchor);
    // Shows that the tool tip does appear without touch, or its absence below would prove nothing.
    EXPECT_TRUE(waitFor([&] { return toolTip.isVisible(); }));
    toolTip.hidePopup();
    EXPECT_TRUE(waitFor([&] { return !toolTip.isVisible(); }));
    // Repeated, because mouse events only count as touch for a moment, which may be over on a busy machine.
    EXPECT_TRUE(waitFor([&] {
        toolTip.hidePopup();
        tap(&anchor, {10, 10});
        toolTip.popup(&anchor);
        QCoreApplication::processEvents();
        return !toolTip.isVisible();
    }));
}

} // namespace
