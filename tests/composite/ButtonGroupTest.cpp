/*
 * Checks how button groups, segmented controllers, bread crumbs and container rows keep track of
 * their one current item. The tests build a shown group with create(), act on it through clicks,
 * key presses or setters, and then compare the current index, the signals and what can be seen.
 * Some handlers delete an item or the whole group while its signal is still being sent, so the
 * group has to survive losing objects in the middle of a call.
 */
#include "support/GuiTest.h"
#include "support/Input.h"
#include "support/ShippedSkin.h"
#include "ui/composite/navigation/NuvoBreadCrumb.h"
#include "ui/composite/navigation/NuvoButtonGroupItem.h"
#include "ui/composite/navigation/NuvoSegmentedController.h"
#include "ui/composite/navigation/NuvoSimpleNavigation.h"
#include "ui/controls/NuvoIconWidget.h"
#include "ui/controls/NuvoLabel.h"

#include <QAccessible>
#include <QMenu>
#include <QPointer>
#include <QTimer>

namespace {

using support::click;
using support::sendMouse;

class ButtonGroupTest : public support::GuiTest
{
protected:
    template<typename Group>
    static std::unique_ptr<Group> create(const QStringList& texts)
    {
        // The group is handed over shown but with nothing chosen, so currentIndex() is -1 until a
        // test picks an item.
        auto group = std::make_unique<Group>();
        for (const QString& text : texts)
            group->addButton(text);
        group->show();
        return group;
    }

    // A fixture member outlives the test body, so the groups that a test holds in local variables
    // are destroyed before the skin.
    const support::ShippedSkin skin;
};

TEST_F(ButtonGroupTest, OneItemIsTheCurrentOne)
{
    const auto group = create<NuvoButtonGroup>({"One", "Two", "Three"});
    int changes = 0;
    QObject::connect(group.get(), &NuvoButtonGroup::currentIndexChanged, [&] { ++changes; });
    // The second click on 1 hits the item that is already current. It must stay checked and send
    // nothing, so three clicks make two changes.
    for (const int index : {1, 1, 2}) {
        group->itemAt(index)->click();
        EXPECT_EQ(group->currentIndex(), index);
        for (int i = 0; i < 3; ++i)
            EXPECT_EQ(group->itemAt(i)->isChecked(), i == index);
    }
    EXPECT_EQ(changes, 2);
    // Refused are -1, the index 2 that is already current, and 3, which is past the end. False
    // therefore means "nothing changed" as well as "no such item".
    for (const int index : {-1, 2, 3})
        EXPECT_FALSE(group->setCurrentIndex(index));
    // An item that isn't checkable can still be clicked but never becomes current, so the index
    // stays at 2 from the loop above.
    group->itemAt(0)->setCheckable(false);
    group->itemAt(0)->click();
    EXPECT_EQ(group->currentIndex(), 2);
}

TEST_F(ButtonGroupTest, WhoeverHearsOfTheChoiceMayDeleteTheChosen)
{
    const auto group = create<NuvoButtonGroup>({"One", "Two"});
    group->setCurrentIndex(0);
    // Choosing item 1 unchecks item 0, whose toggled signal deletes item 1 while
    // setCurrentIndex(1) is still running. The call must still return true.
    QObject::connect(group->itemAt(0), &NuvoButton::toggled, [&] { delete group->itemAt(1); });
    EXPECT_TRUE(group->setCurrentIndex(1));
    EXPECT_EQ(group->itemAt(1), nullptr);
}

TEST_F(ButtonGroupTest, TheCurrentItemStaysWhenOthersGo)
{
    const auto group = create<NuvoButtonGroup>({"One", "Two", "Three", "Four"});
    group->setCurrentIndex(2);
    int changes = 0;
    QObject::connect(group.get(), &NuvoButtonGroup::currentIndexChanged, [&] { ++changes; });
    // removeButton() doesn't delete the item, so the unique_ptr takes it over. "Three" moves from
    // index 2 to 1, but it is the same item, so no change is reported.
    const std::unique_ptr<NuvoButtonGroupItem> first(group->itemAt(0));
    group->removeButton(first.get());
    EXPECT_EQ(group->currentIndex(), 1);
    // Deleting an item directly first leaves an empty place: itemAt(0) is null and "Four" is still
    // found at index 2. After the next removal the count is 1, so the empty place is gone as well.
    delete group->itemAt(0);
    EXPECT_EQ(group->itemAt(0), nullptr);
    const std::unique_ptr<NuvoButtonGroupItem> last(group->itemAt(2));
    group->removeButton(last.get());
    EXPECT_EQ(group->count(), 1);
    EXPECT_EQ(group->itemAt(group->currentIndex())->text(), "Three");
    const std::unique_ptr<NuvoButtonGroupItem> current(group->itemAt(0));
    // Even taking away the current item only sets the index to -1. The signal counter stays at 0
    // through the whole test.
    group->removeButton(current.get());
    EXPECT_EQ(group->currentIndex(), -1);
    EXPECT_EQ(changes, 0);
}

TEST_F(ButtonGroupTest, AnItemAlwaysShowsSomething)
{
    const auto group = create<NuvoButtonGroup>({"One"});
    NuvoButtonGroupItem* const item = group->itemAt(0);
    EXPECT_FALSE(item->isIconVisible());
    // The text can't be hidden while there is no visible icon, so this call has no effect. Once
    // the icon is visible the same call works, and the item gets narrower.
    item->setTextVisible(false);
    EXPECT_TRUE(item->isTextVisible());
    const int withText = item->sizeHint().width();
    item->setIconVisible(true);
    item->setTextVisible(false);
    EXPECT_LT(item->sizeHint().width(), withText);
    EXPECT_EQ(group->addButton(QIcon(), "")->isTextVisible(), false);
}

TEST_F(ButtonGroupTest, TheArrowOpensTheMenuAndTheRestChooses)
{
    for (const Qt::LayoutDirection direction : {Qt::LeftToRight, Qt::RightToLeft}) {
        const auto group = create<NuvoSegmentedController>({"One", "Two"});
        group->setLayoutDirection(direction);
        NuvoButtonGroupItem* const item = group->itemAt(1);
        QMenu menu;
        menu.addAction("More");
        item->setMenu(&menu);
        item->setArrowType(Qt::DownArrow);
        item->adjustSize();
        int openings = 0;
        // The timer closes the menu as soon as an event loop runs, so an open menu can't hold up
        // the test.
        QObject::connect(&menu, &QMenu::aboutToShow, [&] {
            ++openings;
            QTimer::singleShot(0, &menu, &QMenu::close);
        });
        // Positions are given as for left-to-right and mirrored for right-to-left. In an item 100
        // wide, the arrow point 88 becomes 99 - 88 = 11 and the text point 8 becomes 91.
        const auto place = [&](int x) { return QStyle::visualPos(direction, item->rect(), QPoint(x, 8)); };
        const QPoint arrow = place(item->width() - 12);
        const QPoint text = place(8);
        click(item, arrow);
        EXPECT_EQ(openings, 1);
        EXPECT_EQ(group->currentIndex(), -1);
        // A press that begins on the arrow and ends elsewhere has no effect.
        sendMouse(item, QEvent::MouseButtonPress, arrow);
        sendMouse(item, QEvent::MouseButtonRelease, text);
        EXPECT_EQ(group->currentIndex(), -1);
        click(item, text);
        EXPECT_EQ(openings, 1);
        EXPECT_EQ(group->currentIndex(), 1);
        support::press(item, Qt::Key_Down, Qt::AltModifier);
        EXPECT_EQ(openings, 2);
        EXPECT_EQ(QAccessible::queryAccessibleInterface(item)->role(), QAccessible::RadioButton);
    }
}

TEST_F(ButtonGroupTest, WhoeverHearsOfAClickMayDeleteTheGroup)
{
    for (const bool byArrow : {false, true}) {
        // The handler deletes the group, so the unique_ptr has to let go of it, or it would be
        // deleted twice. The QPointer turns null on deletion and so shows that the handler ran.
        auto* const group = create<NuvoSegmentedController>({"One", "Two"}).release();
        NuvoButtonGroupItem* const item = group->itemAt(1);
        item->setArrowType(Qt::DownArrow);
        item->adjustSize();
        const QPointer<QWidget> alive = group;
        const auto remove = [group] { delete group; };
        if (byArrow)
            QObject::connect(item, &NuvoButtonGroupItem::arrowSymbolButtonClicked, remove);
        else
            QObject::connect(group, &NuvoButtonGroup::currentIndexChanged, remove);
        click(item, byArrow ? QPoint(item->width() - 12, item->height() / 2) : QPoint(8, 8));
        EXPECT_FALSE(alive);
    }
}

TEST_F(ButtonGroupTest, ArrowsStandBetweenCrumbsThatAreSeen)
{
    const auto crumbs = create<NuvoBreadCrumb>({"One", "Two", "Three"});
    NuvoButtonGroupItem* const more = crumbs->addEllipsisButton();
    // Arrows stand between neighbours, so there is one fewer than visible items. Three crumbs and
    // the ellipsis give 3, hiding a crumb gives 2, removing one gives 1, and deleting the ellipsis
    // leaves a lone crumb and 0.
    const auto arrows = [&] {
        int count = 0;
        for (const NuvoIconWidget* const arrow : crumbs->findChildren<NuvoIconWidget*>())
            count += arrow->isVisible();
        return count;
    };
    QCoreApplication::processEvents();
    EXPECT_EQ(arrows(), 3);
    crumbs->setCurrentIndex(1);
    // The timer must be set before the click that opens the menu. The ellipsis itself never
    // becomes current, so the index stays at 1.
    QTimer::singleShot(0, more->menu(), &QMenu::close);
    more->click();
    EXPECT_EQ(crumbs->currentIndex(), 1);
    crumbs->setItemVisible(1, false);
    EXPECT_EQ(arrows(), 2);
    crumbs->removeButton(crumbs->itemAt(0));
    EXPECT_EQ(arrows(), 1);
    delete more;
    EXPECT_EQ(arrows(), 0);
}

TEST_F(ButtonGroupTest, ARowShowsThatItIsCurrentHoweverItBecameThat)
{
    const auto rows = create<NuvoContainerNavigation>({"One", "Two"});
    const auto color = [&](int index) {
        return rows->itemAt(index)->findChild<NuvoLabel*>()->palette().color(QPalette::WindowText);
    };
    EXPECT_EQ(color(0), color(1));
    // The colour of an unchosen row is kept to check that row 0 gets exactly this colour back when
    // row 1 is chosen.
    const QColor plain = color(0);
    rows->setCurrentIndex(0);
    const QColor chosen = color(0);
    EXPECT_NE(chosen, plain);
    rows->setCurrentIndex(1);
    EXPECT_EQ(color(0), plain);
    EXPECT_EQ(color(1), chosen);
}

} // namespace
