/*
 * Checks where a menu with a shadow puts its visible panel, how it opens, closes and opens again,
 * and how it is painted. Its window is larger than the panel by the shadow's margins, so the tests
 * compare the panel's rectangle, which the fixture derives from the graphics effect. Opening
 * through exec or a button's showMenu blocks until the menu closes, so a timer started beforehand
 * reads the position from within and then closes the menu.
 */
#include "ui/popups/NuvoMenu.h"

#include "core/kuiutil.h"
#include "support/GuiTest.h"
#include "support/Input.h"
#include "support/ShippedSkin.h"
#include "ui/controls/NuvoButton.h"
#include "ui/draw/NuvoAero.h"
#include "ui/popups/NuvoMenuActionBase.h"

#include <QBackingStore>
#include <QGraphicsEffect>
#include <QPushButton>
#include <QScreen>
#include <QTimer>
#include <QWindow>

namespace {

using support::press;

class NuvoMenuTest : public support::GuiTest
{
protected:
    // Takes the shadow's margins off the window's geometry. If the window is 100 wide and the
    // effect covers x from -8 to 107, the left edge moves by 8 and the right one by 99 - 107 = -8.
    // The menu must have a graphics effect, as the pointer is used unchecked.
    static QRect panelOf(const NuvoMenu& menu)
    {
        const QRect shadow = menu.graphicsEffect()->boundingRect().toRect();
        const QRect window = menu.rect();
        return menu.geometry().adjusted(-shadow.left(), -shadow.top(), window.right() - shadow.right(),
                                        window.bottom() - shadow.bottom());
    }

    // Returns the panel's rectangle while the menu is open.
    static QRect panelOfOpen(NuvoMenu& menu, const std::function<void()>& open)
    {
        // The timer writes to this local variable, so open must not return before the menu has
        // closed. Otherwise the timer would fire after the variable is gone.
        QRect panel;
        QTimer::singleShot(0, &menu, [&] {
            panel = panelOf(menu);
            menu.close();
        });
        open();
        return panel;
    }

    support::ShippedSkin skin;
};

TEST_F(NuvoMenuTest, PutsItsPanelThereAndAllOfItOnTheScreen)
{
    NuvoMenu menu(nullptr, NuvoMenu::EffectDropShadow);
    menu.addAction("One");
    menu.addAction("Two");
    const QRect screen = QApplication::primaryScreen()->availableGeometry();
    const auto panelAt = [&](const QPoint& position) {
        return panelOfOpen(menu, [&] { menu.exec(position); });
    };
    EXPECT_EQ(panelAt({200, 100}).topLeft(), QPoint(200, 100));
    // The panel reaches the screen's edge, and only its shadow is outside.
    EXPECT_EQ(panelAt(screen.topLeft()).topLeft(), screen.topLeft());
    // There is no room beyond the corner, so the panel is moved back until its own last pixel lies
    // there.
    EXPECT_EQ(panelAt(screen.bottomRight()).bottomRight(), screen.bottomRight());
    // Many programs fill a menu only now.
    QObject::connect(&menu, &QMenu::aboutToShow, [&] {
        // The items are replaced while the menu is opening, so a size or position worked out
        // earlier no longer fits. The checkable item is also what the icon space flag is checked
        // for below.
        menu.clear();
        menu.addAction("An item that is added when the menu opens")->setCheckable(true);
        for (const char* const text : {"Two", "Three", "Four"})
            menu.addAction(text);
    });
    EXPECT_EQ(panelAt(screen.bottomRight()).bottomRight(), screen.bottomRight());
    EXPECT_TRUE(menu.getIconSpaceFlag());
}

TEST_F(NuvoMenuTest, HasRoomForItsItemsInEveryStyle)
{
    // Makes a new menu on each call, so that it is built entirely under the style set at that
    // time.
    const auto size = [] {
        NuvoMenu menu(nullptr, NuvoMenu::EffectDropShadow);
        menu.addAction("One");
        menu.popup(QPoint(50, 50));
        return menu.size();
    };
    const QSize usual = size();
    QApplication::setStyle("Fusion");
    EXPECT_EQ(size(), usual);
}

TEST_F(NuvoMenuTest, HasABackgroundAlsoInATransparentPage)
{
    QWidget page;
    page.setStyleSheet("background: transparent");
    NuvoMenu menu(&page, NuvoMenu::EffectDropShadow);
    menu.addAction("One");
    menu.popup(QPoint(50, 50));
    // Turns the panel's corner into window coordinates and goes 20 pixels right and 2 down, to a
    // point inside the panel near its upper edge.
    const QPoint top = panelOf(menu).topLeft() - menu.pos() + QPoint(20, 2);
    // 255 is fully opaque: the page's transparent style sheet must not reach the menu's
    // background.
    EXPECT_EQ(qAlpha(menu.grab().toImage().pixel(top)), 255);
}

TEST_F(NuvoMenuTest, DropsDownFromItsButton)
{
    NuvoMenu menu(nullptr, NuvoMenu::EffectDropShadow);
    menu.addAction("One");
    NuvoButton button("Menu");
    button.setMenu(&menu);
    button.move(200, 100);
    button.show();
    const auto panel = [&] { return panelOfOpen(menu, [&] { button.showMenu(); }); };
    const auto place = [&] { return QRect(button.mapToGlobal(QPoint()), button.size()); };
    constexpr int gap = 4;
    // The bottom of a QRect is its last row inside, hence the extra 1. A button at y 100 with
    // height 32 ends at row 131, so the panel starts at 136 and rows 132 to 135 stay free.
    EXPECT_EQ(panel().topLeft(), place().bottomLeft() + QPoint(0, 1 + gap));
    // Without room below the button, the menu opens above it.
    button.move(200, QApplication::primaryScreen()->availableGeometry().bottom() - button.height());
    EXPECT_EQ(panel().bottomLeft(), place().topLeft() - QPoint(0, 1 + gap));
    // Also if the room suffices only for the items that it has before it opens.
    button.move(200, button.y() - panel().height() - 2 * gap);
    // The button now has room below for the panel with one item and twice the gap. The two actions
    // added here use up more than that, so the side must be chosen after this signal.
    QObject::connect(&menu, &QMenu::aboutToShow, [&] {
        menu.addActions({new QAction(&menu), new QAction(&menu)});
    });
    EXPECT_EQ(panel().bottomLeft(), place().topLeft() - QPoint(0, 1 + gap));
}

TEST_F(NuvoMenuTest, ClosesWhenAnotherWindowAppears)
{
    NuvoMenu menu(nullptr, NuvoMenu::EffectDropShadow);
    menu.addAction("One");
    menu.show();
    ASSERT_TRUE(menu.internalWinId()) << "Qt would never end closing it";
    // Showing an unrelated window is enough, without a click or any event processing in between.
    QWidget window;
    window.show();
    EXPECT_FALSE(menu.isVisible());
}

TEST_F(NuvoMenuTest, DropsDownFromAButtonOfQtAsAPlainMenuDoes)
{
    QMenu plain;
    NuvoMenu menu(nullptr, NuvoMenu::EffectDropShadow);
    QPushButton button("Menu");
    button.resize(200, 30);
    button.move(300, 100);
    button.show();
    for (const Qt::LayoutDirection direction : {Qt::LeftToRight, Qt::RightToLeft}) {
        QRect places[2];
        // Both menus open from the same button in turn, and both gain an item per round, so they
        // have equal contents when compared.
        for (QMenu* const opened : {&plain, static_cast<QMenu*>(&menu)}) {
            opened->addAction("One");
            opened->setLayoutDirection(direction);
            button.setLayoutDirection(direction);
            button.setMenu(opened);
            QTimer::singleShot(0, opened, [&] {
                // The comparison serves as the index: 0 for the plain menu, 1 for the other, of
                // which only the panel counts.
                places[opened == &menu] = opened == &menu ? panelOf(menu) : plain.geometry();
                opened->close();
            });
            button.showMenu();
        }
        EXPECT_EQ(places[1].top(), places[0].top());
        // The two menus may differ in width, so only the edge aligned with the button is compared,
        // which is the right one for right to left.
        if (direction == Qt::LeftToRight)
            EXPECT_EQ(places[1].left(), places[0].left());
        else
            EXPECT_EQ(places[1].right(), places[0].right());
    }
}

TEST_F(NuvoMenuTest, StaysWhereItIsWhenItsItemsChange)
{
    NuvoMenu menu(nullptr, NuvoMenu::EffectDropShadow);
    QAction* const item = menu.addAction("One");
    QPushButton button("Menu");
    button.move(300, 100);
    button.show();
    button.setMenu(&menu);
    // Runs while showMenu blocks below, since the menu must be open when it is refreshed and must
    // be closed for that call to return.
    QTimer::singleShot(0, &menu, [&] {
        const QPoint before = menu.pos();
        menu.setActiveAction(item);
        NuvoMenuActionBase::refreshMenu(&menu);
        EXPECT_EQ(menu.pos(), before);
        menu.close();
    });
    button.showMenu();
}

TEST_F(NuvoMenuTest, AsAPartOfAPageItLeavesThePageVisibleAroundIt)
{
    QWidget page;
    page.setPalette(Qt::white);
    NuvoMenu menu(&page, NuvoMenu::EffectDropShadow);
    menu.addAction("One");
    // Turns the popup into an ordinary child of the page. Changing the flags hides a widget, so
    // the menu needs its own show afterwards.
    menu.setWindowFlags(Qt::Widget);
    menu.move(50, 50);
    page.resize(400, 300);
    page.show();
    menu.show();
    ASSERT_TRUE(waitFor([&page] { return page.windowHandle()->isExposed(); }));
    page.repaint();
    // Reads what was really painted for the whole page. The cast gives null if the backing store
    // does not paint into a QImage.
    const auto* const pixels = dynamic_cast<const QImage*>(page.backingStore()->paintDevice());
    ASSERT_TRUE(pixels);
    // The corner of the menu's window lies in the margin around the panel, so the page's white
    // must show there.
    EXPECT_EQ(pixels->pixelColor(menu.pos()), QColor(Qt::white));
}

TEST_F(NuvoMenuTest, TheClickThatClosesItDoesNotOpenItAgain)
{
    NuvoMenu menu(nullptr, NuvoMenu::EffectDropShadow);
    menu.addAction("One");
    // A square around the mouse pointer, so that the pointer counts as being on the anchor.
    const QRect anchor(QCursor::pos() - QPoint(10, 10), QSize(20, 20));
    const auto opens = [&] {
        menu.popup(anchor.bottomLeft(), anchor);
        return menu.isVisible();
    };
    // A minute is long enough that even a slow machine makes the attempts below within the
    // interval.
    QApplication::setDoubleClickInterval(60000);
    EXPECT_TRUE(opens());
    menu.hide();
    // Just one attempt is swallowed after the menu is hidden, and the next one opens it.
    EXPECT_FALSE(opens());
    EXPECT_TRUE(opens());

    // Escape is no click on the anchor, so nothing may be swallowed after it.
    press(&menu, Qt::Key_Escape);
    EXPECT_FALSE(menu.isVisible());
    EXPECT_TRUE(opens());

    // On some desktops, the click that closes the menu never arrives, so the next one must open it.
    QApplication::setDoubleClickInterval(0);
    menu.hide();
    EXPECT_TRUE(waitFor(opens));
}

TEST_F(NuvoMenuTest, DisabledActionsAreNotTriggered)
{
    int count = 0;
    QAction action;
    QObject::connect(&action, &QAction::triggered, [&] { ++count; });
    // The result tells whether the action was triggered. A disabled action and null both give
    // false, and the counter stays at 1.
    EXPECT_TRUE(kuiutil::triggerEnabled(&action));
    action.setEnabled(false);
    EXPECT_FALSE(kuiutil::triggerEnabled(&action));
    EXPECT_FALSE(kuiutil::triggerEnabled(nullptr));
    EXPECT_EQ(count, 1);
}

TEST_F(NuvoMenuTest, ContinuesTheBackgroundOfAStyledWindow)
{
    // Answers each setting with the default passed in and accepts changes without storing them, so
    // the test does not depend on saved settings.
    struct Aero : NuvoAero
    {
        QVariant aeroSetting(const QString&, const QVariant& defaultValue) const override
        {
            return defaultValue;
        }
        bool setAeroSetting(const QString&, const QVariant&) override { return true; }
    } aero;
    QWidget window;
    QWidget part(&window);
    window.show();
    aero.addStandaloneWindow(&window);
    NuvoMenu menu(&part, NuvoMenu::EffectDropShadow);
    menu.addAction("One");
    NuvoMenu* const subMenu = new NuvoMenu(&menu, NuvoMenu::EffectDropShadow);
    subMenu->addAction("Two");
    menu.popup({100, 100});
    subMenu->popup({200, 100});
    // Only the window is registered. From the submenu, the search has to go through the menu and
    // the part to reach it.
    EXPECT_EQ(aero.standaloneForSubordinateWindow(&menu), &window);
    EXPECT_EQ(aero.standaloneForSubordinateWindow(subMenu), &window);
    // Grabbing makes the menu paint itself while it belongs to the styled window.
    EXPECT_FALSE(menu.grab().isNull());
}

} // namespace
