#include "support/GuiTest.h"
#include "support/Input.h"
#include "support/ShippedSkin.h"
#include "ui/controls/NuvoButton.h"
#include "ui/controls/NuvoContentLabel.h"
#include "ui/controls/NuvoSwitch.h"
#include "ui/popups/NuvoCompositeMenuAction.h"
#include "ui/popups/NuvoGroupMenuAction.h"
#include "ui/popups/NuvoMenuIconButton.h"
#include "ui/popups/NuvoSpacingMenuAction.h"
#include "ui/popups/NuvoSplitActionBtnWidget.h"
#include "ui/popups/NuvoSplitMenuAction.h"
#include "ui/popups/NuvoSubMenu.h"
#include "ui/popups/NuvoSubMenuAction.h"
#include "ui/popups/NuvoTitleMenuAction.h"

#include <QAccessible>
#include <QMenuBar>
#include <QTimer>

#include <private/qguiapplication_p.h>
#include <qpa/qplatformaccessibility.h>
#include <qpa/qplatformintegration.h>

namespace {

using support::press;
using support::sendMouse;

// Tests of an open menu, which gets its keys as from the window system.
class MenuItemsTest : public support::GuiTest
{
protected:
    MenuItemsTest()
    {
        QObject::connect(&menu, &QMenu::triggered, [this](QAction* action) { triggered.append(action); });
    }

    QAction* action(const QString& text) { return new QAction(text, &actions); }

    void open()
    {
        menu.popup(QPoint(100, 100));
        ASSERT_TRUE(menu.isVisible());
    }

    // The text of the second item is moved for the icon of the first one, but only when the menu opens.
    void addItemsThatGrow()
    {
        QPixmap icon(16, 16);
        icon.fill(Qt::red);
        menu.addAction(QIcon(icon), "One");
        auto* const split = new NuvoSplitMenuAction(&menu);
        split->addSplitActions(action("A text that is longer than the others"), {});
        menu.addAction(split);
    }

    static void key(int key)
    {
        QWidget* const popup = QApplication::activePopupWidget();
        ASSERT_TRUE(popup);
        press(popup->focusWidget() ? popup->focusWidget() : popup, key);
        QCoreApplication::processEvents();
    }

    static void click(QWidget* widget)
    {
        support::click(widget);
        QCoreApplication::processEvents();
    }

    // Returns the text of the highlighted button.
    static QString activeText(const QWidgetAction& item)
    {
        QStringList texts;
        for (const auto* const button : item.defaultWidget()->findChildren<NuvoMenuIconButton*>()) {
            if (button->activeState())
                texts << button->text();
        }
        for (const auto* const part : item.defaultWidget()->findChildren<NuvoSplitActionBtnWidget*>()) {
            if (part->isActive())
                texts << part->action()->text();
        }
        return texts.join(',');
    }

    static QString nameOf(QWidget* widget)
    {
        return QAccessible::queryAccessibleInterface(widget)->text(QAccessible::Name);
    }

    support::ShippedSkin skin;
    QObject actions;
    NuvoMenu menu{nullptr, NuvoMenu::EffectDropShadow};
    QList<QAction*> triggered;
};

TEST_F(MenuItemsTest, KeysLeadThroughAGroupOfButtons)
{
    QAction* const left = action("Left");
    QAction* const middle = action("Middle");
    QAction* const right = action("Right");
    middle->setEnabled(false);
    auto* const group = new NuvoGroupMenuAction(&menu);
    group->addGroupActions({left, middle, right}, Qt::AlignLeft);
    QAction* const first = menu.addAction("First");
    menu.addAction(group);
    QAction* const last = menu.addAction("Last");

    open();
    key(Qt::Key_Down);
    EXPECT_EQ(menu.activeAction(), first);
    key(Qt::Key_Down);
    EXPECT_EQ(menu.activeAction(), group);
    EXPECT_EQ(activeText(*group), "Left");
    // Left and Right stay in the item and skip disabled buttons.
    key(Qt::Key_Right);
    EXPECT_EQ(activeText(*group), "Right");
    key(Qt::Key_Right);
    EXPECT_EQ(activeText(*group), "Left");
    key(Qt::Key_Left);
    EXPECT_EQ(activeText(*group), "Right");
    // Tab leaves the item after its last button.
    key(Qt::Key_Tab);
    EXPECT_EQ(menu.activeAction(), last);
    EXPECT_EQ(activeText(*group), "");
    key(Qt::Key_Up);
    EXPECT_EQ(activeText(*group), "Right");
    EXPECT_EQ(nameOf(menu.focusWidget()), "Right");

    key(Qt::Key_Return);
    EXPECT_FALSE(menu.isVisible());
    EXPECT_EQ(triggered, QList<QAction*>{right});
}

TEST_F(MenuItemsTest, ScreenReadersEndAtTheButtonThatReturnPresses)
{
    static QString heard;
    QPlatformAccessibility* const platform = QGuiApplicationPrivate::platformIntegration()->accessibility();
    platform->setActive(true);
    const auto before = QAccessible::installUpdateHandler([](QAccessibleEvent* event) {
        if (event->type() == QAccessible::Focus && event->accessibleInterface())
            heard = event->accessibleInterface()->text(QAccessible::Name);
    });
    auto* const group = new NuvoGroupMenuAction(&menu);
    group->addGroupActions({action("Smaller"), action("Larger")}, Qt::AlignLeft);
    menu.addAction("First");
    menu.addAction(group);
    auto* const split = new NuvoSplitMenuAction(&menu);
    split->addSplitActions(action("Paste"), {action("Options")});
    menu.addAction(split);
    open();
    QStringList names;
    for (const int next : {Qt::Key_Down, Qt::Key_Down, Qt::Key_Right, Qt::Key_Down, Qt::Key_Up}) {
        key(next);
        names << heard;
    }
    EXPECT_EQ(names, QStringList({"First", "Smaller", "Larger", "Paste", "Larger"}));
    QAccessible::installUpdateHandler(before);
    platform->setActive(false);
}

TEST_F(MenuItemsTest, ButtonsFollowTheirActions)
{
    QAction* const one = action("One");
    QAction* const two = action("Two");
    one->setEnabled(false);
    two->setVisible(false);
    auto* const group = new NuvoGroupMenuAction(&menu);
    group->addGroupActions({one, two}, Qt::AlignLeft);
    menu.addAction(group);
    open();
    const auto buttons = group->defaultWidget()->findChildren<NuvoMenuIconButton*>();
    EXPECT_FALSE(buttons[0]->isEnabled());
    EXPECT_FALSE(buttons[1]->isVisible());
    EXPECT_TRUE(buttons[0]->isTextVisible()); // because it is the only button

    one->setEnabled(true);
    two->setVisible(true);
    EXPECT_TRUE(buttons[0]->isEnabled());
    EXPECT_TRUE(buttons[1]->isVisible());
    EXPECT_FALSE(buttons[0]->isTextVisible());

    one->setVisible(false);
    two->setVisible(false);
    EXPECT_FALSE(group->isVisible());
    two->setVisible(true);
    EXPECT_TRUE(group->isVisible());

    // The other buttons still work when one is deleted.
    delete buttons[0];
    click(buttons[1]);
    EXPECT_EQ(triggered, QList<QAction*>{two});
}

TEST_F(MenuItemsTest, ItemsThatComeBackReportEachTriggerOnce)
{
    QAction* const one = action("One");
    auto* const group = new NuvoGroupMenuAction(&menu);
    group->addGroupActions({one}, Qt::AlignLeft);
    menu.addAction(group);
    menu.removeAction(group);
    one->trigger();
    EXPECT_TRUE(triggered.isEmpty());
    menu.addAction(group);
    one->trigger();
    EXPECT_EQ(triggered, QList<QAction*>{one});
}

TEST_F(MenuItemsTest, ExecGivesWhatAButtonStandsFor)
{
    QAction* const one = action("One");
    auto* const group = new NuvoGroupMenuAction(&menu);
    group->addGroupActions({one, action("Two")}, Qt::AlignLeft);
    menu.addAction(group);
    QTimer::singleShot(0, &menu, [&] { click(group->defaultWidget()->findChild<NuvoMenuIconButton*>()); });
    EXPECT_EQ(menu.exec(QPoint(100, 100)), one);
    EXPECT_EQ(triggered, QList<QAction*>{one});
}

TEST_F(MenuItemsTest, AButtonOfASplitItemOpensItsMenu)
{
    QAction* const recent = action("Recent");
    auto* const files = new NuvoSubMenu(&menu);
    QAction* const letter = files->addAction("Letter");
    recent->setMenu(files);
    auto* const split = new NuvoSplitMenuAction(&menu);
    split->addSplitActions(action("Open"), {recent, action("Clear")});
    QAction* const first = menu.addAction("First");
    menu.addAction(split);
    open();
    key(Qt::Key_Up);
    EXPECT_EQ(activeText(*split), "Open"); // also when the item is entered from below
    key(Qt::Key_Right);
    EXPECT_EQ(activeText(*split), "Recent");
    key(Qt::Key_Right);
    EXPECT_TRUE(files->isVisible());
    EXPECT_EQ(files->activeAction(), letter);
    key(Qt::Key_Left);
    EXPECT_FALSE(files->isVisible());
    EXPECT_EQ(activeText(*split), "Recent");
    key(Qt::Key_Up);
    EXPECT_EQ(menu.activeAction(), first);

    key(Qt::Key_Down);
    key(Qt::Key_Right);
    key(Qt::Key_Right);
    key(Qt::Key_Return);
    EXPECT_FALSE(files->isVisible());
    EXPECT_FALSE(menu.isVisible());
}

TEST_F(MenuItemsTest, EachChoiceIsReportedOnceByTheTopMenu)
{
    QAction* const mail = action("Mail");
    QAction* const copy = action("Copy");
    QAction* const inSubMenu = action("In a sub-menu");
    QAction* const only = action("Only");
    QMenu ways;
    ways.addAction(copy);
    QAction* const more = action("More");
    more->setMenu(&ways);
    auto* const split = new NuvoSplitMenuAction(&menu);
    split->addSplitActions(action("Send"), {more});
    menu.addAction(split);
    auto* const rich = new NuvoCompositeMenuAction(&menu);
    rich->addSplitActions(action("Share"), {mail});
    menu.addAction(rich);
    auto* const subMenu = new NuvoMenu(&menu, NuvoMenu::EffectDropShadow);
    subMenu->setTitle("Sub-menu");
    auto* const group = new NuvoGroupMenuAction(subMenu);
    group->addGroupActions({inSubMenu, action("Other")}, Qt::AlignLeft);
    subMenu->addAction(group);
    menu.addMenu(subMenu);
    auto* const single = new NuvoSubMenuAction(&menu, false);
    single->addSubActions(action("Main"), {only});
    menu.addAction(single);

    open();
    click(split->defaultWidget()->findChild<NuvoMenuIconButton*>());
    ASSERT_TRUE(ways.isVisible());
    ways.setActiveAction(copy);
    press(&ways, Qt::Key_Return);
    EXPECT_FALSE(menu.isVisible());
    only->trigger();
    inSubMenu->trigger();
    EXPECT_EQ(triggered, (QList<QAction*>{copy, only, inSubMenu}));
}

TEST_F(MenuItemsTest, AChoiceIsReportedByAllMenusThatItCloses)
{
    QAction* const left = action("Left");
    QAction* const only = action("Only");
    QAction* const hidden = action("Hidden");
    hidden->setVisible(false);
    NuvoMenu further(nullptr, NuvoMenu::EffectDropShadow); // not a child of the menu that opens it
    auto* const group = new NuvoGroupMenuAction(&further);
    group->addGroupActions({left, action("Right")}, Qt::AlignLeft);
    further.addAction(group);
    auto* const single = new NuvoSubMenuAction(&further, false);
    single->addSubActions(action("Main"), {only, hidden});
    further.addAction(single);
    QAction* const opener = menu.addAction("Further");
    opener->setMenu(&further);
    QMenuBar bar;
    bar.addMenu(&menu)->setText("Menu");
    bar.show();
    QList<QAction*> reportedByBar;
    QObject::connect(&bar, &QMenuBar::triggered, [&](QAction* chosen) { reportedByBar.append(chosen); });

    for (QWidget* const part :
         {static_cast<QWidget*>(group->defaultWidget()->findChild<NuvoMenuIconButton*>()),
          static_cast<QWidget*>(single->defaultWidget()->findChild<NuvoSplitActionBtnWidget*>())}) {
        bar.setActiveAction(menu.menuAction());
        ASSERT_TRUE(menu.isVisible());
        menu.setActiveAction(opener);
        ASSERT_TRUE(waitFor([&] { return further.isVisible(); }));
        left->trigger(); // leaves the menus open
        click(part);
        EXPECT_FALSE(menu.isVisible());
    }
    EXPECT_EQ(triggered, (QList<QAction*>{left, left, left, only}));
    EXPECT_EQ(reportedByBar, triggered);
}

TEST_F(MenuItemsTest, AClickOnARichItemChoosesItAlsoWhileItsMenuIsOpen)
{
    QAction* const share = action("Share");
    auto* const rich = new NuvoCompositeMenuAction(&menu);
    rich->addSplitActions(share, {action("Mail")});
    menu.addAction(rich);
    open();
    menu.setActiveAction(rich);
    ASSERT_TRUE(waitFor([&] { return rich->menu()->isVisible(); }));
    // The open menu gets all clicks.
    const QPoint place = rich->menu()->mapFromGlobal(rich->defaultWidget()->mapToGlobal(QPoint(10, 10)));
    support::click(rich->menu(), place);
    EXPECT_TRUE(waitFor([&] { return triggered.contains(share); }));
    EXPECT_FALSE(menu.isVisible());
}

TEST_F(MenuItemsTest, ASubMenuItemStandsForTheOnlyEntryThatIsLeft)
{
    QAction* const picture = action("Picture");
    QAction* const table = action("Table");
    int tables = 0;
    QObject::connect(table, &QAction::triggered, [&] { ++tables; });
    auto* const insert = new NuvoSubMenuAction(&menu, false);
    insert->addSubActions(action("Insert"), {picture, table});
    menu.addAction(insert);
    EXPECT_TRUE(insert->menu());
    EXPECT_EQ(insert->text(), "Insert");

    table->setVisible(false);
    EXPECT_FALSE(insert->menu());
    EXPECT_EQ(insert->text(), "Picture");
    picture->setVisible(false);
    EXPECT_FALSE(insert->isVisible());
    table->setVisible(true);

    open();
    auto* const row = insert->defaultWidget()->findChild<NuvoSplitActionBtnWidget*>();
    EXPECT_EQ(row->contentLabel()->text(), "Table");
    click(row);
    EXPECT_EQ(tables, 1);
    EXPECT_FALSE(menu.isVisible());
    open();
    key(Qt::Key_Down);
    key(Qt::Key_Return);
    EXPECT_EQ(tables, 2);
    EXPECT_FALSE(menu.isVisible());

    picture->setVisible(true);
    open();
    key(Qt::Key_Down);
    key(Qt::Key_Right);
    EXPECT_TRUE(insert->menu()->isVisible());
    EXPECT_EQ(insert->menu()->activeAction(), picture);
    key(Qt::Key_Left);
    EXPECT_FALSE(insert->menu()->isVisible());
    EXPECT_TRUE(menu.isVisible());
}

TEST_F(MenuItemsTest, TheMainActionSaysWhetherARichItemIsChecked)
{
    QAction* const marks = action("Marks");
    auto* const item = new NuvoCompositeMenuAction(&menu);
    item->addSplitActions(marks, {});
    item->setActionCheckedEnabled(true);
    item->setActionCheckStayMode(true);
    menu.addAction(item);
    QList<bool> reported;
    QObject::connect(item, &NuvoCompositeMenuAction::sigChecked, [&](bool checked) { reported << checked; });

    open();
    click(item->defaultWidget());
    EXPECT_TRUE(menu.isVisible());
    EXPECT_TRUE(marks->isChecked());
    EXPECT_TRUE(item->isChecked());
    EXPECT_TRUE(QAccessible::queryAccessibleInterface(item->defaultWidget())->state().checked);
    key(Qt::Key_Down);
    key(Qt::Key_Return);
    EXPECT_TRUE(menu.isVisible());
    EXPECT_FALSE(item->isChecked());
    marks->setChecked(true);
    EXPECT_EQ(reported, QList<bool>({true, false, true}));

    // Only a click with the left button that ends inside the row changes the mark.
    QWidget* const row = item->defaultWidget();
    sendMouse(row, QEvent::MouseButtonRelease, QPoint(-5, -5));
    EXPECT_TRUE(marks->isChecked());

    item->setActionCheckStayMode(false);
    click(row);
    EXPECT_FALSE(menu.isVisible());
    EXPECT_FALSE(marks->isChecked());
}

TEST_F(MenuItemsTest, ASwitchFollowsWhetherItsActionIsEnabled)
{
    QAction* const backup = action("Backup");
    auto* const item = new NuvoCompositeMenuAction(&menu);
    item->addSplitActions(backup, {});
    item->setActionSwitchEnabled(true);
    menu.addAction(item);
    QList<bool> reported;
    QObject::connect(item, &NuvoCompositeMenuAction::sigSwitched, [&](bool on) { reported << on; });
    backup->setText("Save as you type"); // must not change the switch
    EXPECT_TRUE(reported.isEmpty());

    open();
    key(Qt::Key_Down);
    key(Qt::Key_Return);
    EXPECT_TRUE(menu.isVisible());
    backup->setEnabled(false);
    EXPECT_EQ(reported, QList<bool>({true, false}));
    // The item can be switched on again.
    EXPECT_TRUE(item->isEnabled());
    EXPECT_TRUE(item->defaultWidget()->isEnabled());
    const QAccessible::State heard = QAccessible::queryAccessibleInterface(item->defaultWidget())->state();
    EXPECT_TRUE(heard.checkable);
    EXPECT_FALSE(heard.checked);
}

TEST_F(MenuItemsTest, TheMenuIsWideEnoughWhenItOpens)
{
    addItemsThatGrow();
    open();
    const int width = menu.width();
    QCoreApplication::processEvents();
    menu.hide();
    open();
    EXPECT_EQ(menu.width(), width);
}

TEST_F(MenuItemsTest, FromRightToLeftAMenuEndsAtItsButtonFromTheFirstTimeOn)
{
    application.setLayoutDirection(Qt::RightToLeft);
    addItemsThatGrow();
    NuvoButton button("Menu");
    button.setMenu(&menu);
    button.move(500, 100);
    button.show();
    QList<int> ends;
    for (int time = 0; time < 2; ++time) {
        QTimer::singleShot(0, [&] {
            ends << menu.geometry().right();
            menu.close();
        });
        button.click();
    }
    EXPECT_EQ(ends.value(0), ends.value(1));
}

TEST_F(MenuItemsTest, HeadingsAndGapsCanNotBeChosen)
{
    auto* const title = new NuvoTitleMenuAction(&menu, "Files");
    auto* const gap = new NuvoSpacingMenuAction(&menu, -1);
    menu.addAction(title);
    menu.addAction(gap);
    QAction* const item = menu.addAction("One");
    EXPECT_EQ(gap->spacing(), 8u); // includes the margins of the items beside it
    gap->setSpacing(0);
    EXPECT_EQ(gap->spacing(), 0u);
    open();
    title->setStatusTip("changed");
    EXPECT_TRUE(title->contentLabel()->isEnabled());
    EXPECT_EQ(menu.firstActivableAction(), item);
    key(Qt::Key_Down);
    EXPECT_EQ(menu.activeAction(), item);
    // The highlight follows the mouse.
    QEvent enter(QEvent::Enter);
    QApplication::sendEvent(title->defaultWidget(), &enter);
    QCoreApplication::processEvents();
    EXPECT_NE(menu.activeAction(), item);
}

} // namespace
