/*
 * Writes each press, release, click and menu opening of a two-part button into one list as text
 * and compares the order. In this list 1 is the content and 2 is the arrow. The fixture puts the
 * button between two line edits in a dialog, so that focus can come in from one side and leave at
 * the other. Its menu closes itself soon after it opens, and a test whose menu has opened must
 * activate the dialog again before it relies on focus. Other tests compare pictures of the button
 * or ask its accessible interface.
 */
#include "ui/controls/NuvoSplittingButton.h"

#include "support/GuiTest.h"
#include "support/Input.h"
#include "support/ShippedSkin.h"
#include "ui/draw/morph/KMorphManager.h"
#include "ui/draw/style/NuvoStyle.h"
#include "ui/icons/KDrawHelperIcon.h"

#include <QAccessible>
#include <QDialog>
#include <QLineEdit>
#include <QMenu>
#include <QTimer>
#include <QVBoxLayout>

namespace {

using support::press;
using support::sendMouse;
using Button = NuvoSplittingButton;
using Events = std::vector<std::string>;

class NuvoSplittingButtonTest : public support::GuiTest
{
protected:
    NuvoSplittingButtonTest()
    {
        QApplication::setStyle(new NuvoStyle);
        button.setArrowType(Qt::DownArrow);
        button.setMenu(&menu);
        menu.addAction("Special");
        // Makes a slot that adds the part's number to a fixed text, such as "pressed 1". The text
        // is captured by value because the slot outlives this call.
        const auto record = [this](const std::string& event) {
            return [this, event](int part) { events.push_back(event + std::to_string(part)); };
        };
        QObject::connect(&button, &Button::subControlPressed, record("pressed "));
        QObject::connect(&button, &Button::subControlReleased, record("released "));
        QObject::connect(&button, &Button::subControlClicked, record("clicked "));
        QObject::connect(&menu, &QMenu::aboutToShow, &menu, [this] {
            events.push_back("menu");
            // The menu isn't on screen yet during aboutToShow, so the timer closes it when events
            // are next processed. Without this nothing in the test would close it.
            QTimer::singleShot(0, &menu, &QMenu::close);
        });
        layout.addWidget(&before);
        layout.addWidget(&button);
        layout.addWidget(&after);
        dialog.show();
        activateDialog();
    }

    // Activates the dialog and waits for it, which is also needed after a menu.
    void activateDialog()
    {
        dialog.activateWindow();
        EXPECT_TRUE(waitFor([this] { return dialog.isActiveWindow(); }));
    }

    QPoint middleOf(int part) const { return button.subControlRect(part).center(); }
    // Empties the list as well, so each comparison starts afresh.
    Events takeEvents() { return std::exchange(events, {}); }
    void click(int from, int to)
    {
        sendMouse(&button, QEvent::MouseButtonPress, middleOf(from));
        // If the press opened the menu, the button is no longer down when the press returns, and a
        // release would be an event of its own. That is why the expected lists with a menu end
        // there.
        if (button.isDown())
            sendMouse(&button, QEvent::MouseButtonRelease, middleOf(to));
    }
    QImage picture() { return button.grab().toImage(); }

    KMorphManager morphs{&application};
    support::ShippedSkin skin;
    QMenu menu;
    QDialog dialog;
    QVBoxLayout layout{&dialog};
    // These and the button are declared after the dialog, so they are destroyed before it and
    // leave its list of children. In the other order the dialog would try to delete members of the
    // fixture.
    QLineEdit before, after;
    Button button{"Paste"};
    Events events;
};

TEST_F(NuvoSplittingButtonTest, ThePolicySaysWhichPartsOpenTheMenu)
{
    const Events contentAlone{"pressed 1", "released 1", "clicked 1"};
    const Events arrowAlone{"pressed 2", "released 2", "clicked 2"};
    const struct
    {
        Button::MenuTriggerPolicy policy;
        // The events expected from a click on each of the two parts.
        Events content, arrow;
    } cases[] = {{Button::MTP_Arrow, contentAlone, {"pressed 2", "menu"}},
                 {Button::MTP_All, {"pressed 1", "menu"}, {"pressed 2", "menu"}},
                 {Button::MTP_None, contentAlone, arrowAlone}};
    for (const auto& c : cases) {
        button.setMenuTriggerPolicy(c.policy);
        click(Button::Content, Button::Content);
        EXPECT_EQ(takeEvents(), c.content);
        click(Button::Arrow, Button::Arrow);
        EXPECT_EQ(takeEvents(), c.arrow);
    }
    // The policy is still MTP_None from the last case. The release names the part under the mouse,
    // but the click belongs to the part that was pressed.
    click(Button::Content, Button::Arrow);
    EXPECT_EQ(takeEvents(), Events({"pressed 1", "released 2", "clicked 1"}));
    // A click from code has no position and counts as one on the content.
    button.click();
    EXPECT_EQ(takeEvents(), contentAlone);
}

TEST_F(NuvoSplittingButtonTest, TheArrowIsAtTheEndInBothDirections)
{
    const QRect arrow = button.subControlRect(Button::Arrow);
    EXPECT_EQ(arrow.right(), button.rect().right());
    button.setLayoutDirection(Qt::RightToLeft);
    // The arrow keeps its size and moves to the left edge. The click after it asks for the
    // rectangle anew, so it shows that hit testing has moved as well.
    EXPECT_EQ(button.subControlRect(Button::Arrow), QRect(QPoint(), arrow.size()));
    click(Button::Arrow, Button::Arrow);
    EXPECT_EQ(takeEvents(), Events({"pressed 2", "menu"}));
}

TEST_F(NuvoSplittingButtonTest, KeysActOnThePartThatHasTheFocus)
{
    before.setFocus();
    press(&before, Qt::Key_Tab);
    EXPECT_EQ(button.focusedSubControl(), Button::Content);
    // Kept to show that the button looks the same again after the key is released.
    const QImage contentFocused = picture();
    press(&button, Qt::Key_Space);
    EXPECT_EQ(takeEvents(), Events({"pressed 1", "released 1", "clicked 1"}));
    EXPECT_EQ(picture(), contentFocused) << "nothing stays lit";
    press(&button, Qt::Key_Return);
    EXPECT_EQ(takeEvents(), Events({"pressed 1", "released 1", "clicked 1"}));

    // The first Tab stays within the button and only passes the focus from the content to the
    // arrow.
    press(&button, Qt::Key_Tab);
    EXPECT_TRUE(button.hasFocus());
    EXPECT_EQ(button.focusedSubControl(), Button::Arrow);
    EXPECT_NE(picture(), contentFocused);
    press(&button, Qt::Key_Space);
    // Asks only for these two, since opening the menu by key may record other events around them.
    EXPECT_THAT(takeEvents(), testing::IsSupersetOf({"pressed 2", "menu"}));
    // The menu took the activation away, and the keys below need the dialog to be active.
    activateDialog();
    press(&button, Qt::Key_Backtab);
    EXPECT_EQ(button.focusedSubControl(), Button::Content);
    // One Tab goes to the arrow and the next leaves the button, after which no part has the focus
    // and the result is 0.
    press(&button, Qt::Key_Tab);
    press(&button, Qt::Key_Tab);
    EXPECT_TRUE(after.hasFocus());
    EXPECT_EQ(button.focusedSubControl(), 0);
}

TEST_F(NuvoSplittingButtonTest, PressedPartIsDarkUntilTheFocusLeaves)
{
    const QImage unfocused = picture();
    button.setFocus();
    const QImage idle = picture();
    // Sent without its release, unlike press(), so that the part stays down for the picture.
    QKeyEvent down(QEvent::KeyPress, Qt::Key_Space, Qt::NoModifier, " ");
    QApplication::sendEvent(&button, &down);
    const QImage pressed = picture();
    const auto colorAt = [](const QImage& image, const QRect& part) {
        // Close to the right edge of the part at half its height, to compare the background and
        // not the text.
        return image.pixelColor(part.right() - 2, part.center().y());
    };
    EXPECT_NE(colorAt(pressed, button.subControlRect(Button::Content)),
              colorAt(idle, button.subControlRect(Button::Content)));
    EXPECT_EQ(colorAt(pressed, button.subControlRect(Button::Arrow)),
              colorAt(idle, button.subControlRect(Button::Arrow)));
    // The key is still down, but losing the focus must end the pressed look. The picture is
    // compared with the one from before the button had any focus.
    after.setFocus();
    EXPECT_EQ(picture(), unfocused);
}

TEST_F(NuvoSplittingButtonTest, PartsHaveRoomAndAreOnlyThereBesideAnArrow)
{
    for (const auto size : {NuvoThemeSupports::ST_Large, NuvoThemeSupports::ST_Small})
        for (const char* text : {"", "Everything that matters"})
            for (const bool hasIcon : {true, false}) {
                // A button with neither text nor icon has no content to make room for.
                if (!*text && !hasIcon)
                    continue;
                Button split(hasIcon ? KDrawHelper::loadIcon("combobox_stroke_search") : QIcon(), text,
                             nullptr, size);
                split.setArrowType(Qt::DownArrow);
                split.resize(split.sizeHint());
                EXPECT_EQ(split.height(), size == NuvoThemeSupports::ST_Large ? 32 : 24);
                const QMargins margins = split.subControlContentsMargins(Button::Content);
                // The least width that cuts nothing off: both margins, the text and, if there is
                // one, a 16 pixel icon.
                int needed = margins.left() + split.fontMetrics().horizontalAdvance(text) + margins.right();
                needed += hasIcon ? 16 : 0;
                EXPECT_GE(split.subControlRect(Button::Content).width(), needed);
                EXPECT_FALSE(
                    split.subControlRect(Button::Content).intersects(split.subControlRect(Button::Arrow)));
            }
    NuvoButton plain("Paste");
    // Both buttons get the same calls, so any difference in size comes from the split.
    for (NuvoButton* other : {&plain, static_cast<NuvoButton*>(&button)}) {
        other->setIcon(KDrawHelper::loadIcon("combobox_stroke_search"));
        other->setArrowType(Qt::DownArrow);
        other->setIconPosition(NuvoButton::OnTextTop);
    }
    // With the icon above the text the button isn't split: it is as large as a plain one, and a
    // click on the content now opens the menu too.
    EXPECT_EQ(button.sizeHint(), plain.sizeHint());
    click(Button::Content, Button::Content);
    EXPECT_EQ(takeEvents(), Events({"pressed 1", "menu"}));
}

TEST_F(NuvoSplittingButtonTest, ScreenReadersHearOfTwoButtons)
{
    QAccessibleInterface* const whole = QAccessible::queryAccessibleInterface(&button);
    // Has to hold before the test goes on, because the children are used without a check.
    ASSERT_EQ(whole->childCount(), 2);
    EXPECT_EQ(whole->role(), QAccessible::Button);
    QAccessibleInterface* const arrow = whole->child(1);
    EXPECT_EQ(arrow->role(), QAccessible::ButtonMenu);
    EXPECT_EQ(arrow->text(QAccessible::Name), "Paste");
    EXPECT_EQ(whole->indexOfChild(arrow), 1);
    button.setFocus();
    press(&button, Qt::Key_Tab);
    EXPECT_TRUE(arrow->state().focused);
    EXPECT_FALSE(whole->child(0)->state().focused);
    for (const auto policy : {Button::MTP_None, Button::MTP_Arrow}) {
        button.setMenuTriggerPolicy(policy);
        arrow->actionInterface()->doAction(QAccessibleActionInterface::showMenuAction());
        // MTP_None is zero, so the action to show the menu ends as an ordinary click on the arrow.
        // It comes first in the loop, when no "menu" has been recorded that could satisfy the
        // second case.
        const std::string last = policy ? "menu" : "clicked 2";
        EXPECT_TRUE(waitFor([&] { return std::count(events.begin(), events.end(), last); }));
    }
}

TEST_F(NuvoSplittingButtonTest, GivesTheFocusAwayWhenItIsHiddenOrDisabled)
{
    // Each lambda has a type of its own, and the list needs a common one.
    for (const auto& end : {std::function<void()>([&] { button.hide(); }),
                            std::function<void()>([&] { button.setEnabled(false); })}) {
        // Undoes what the previous turn did to the button.
        button.setEnabled(true);
        button.show();
        before.setFocus();
        press(&before, Qt::Key_Tab);
        ASSERT_EQ(button.focusedSubControl(), Button::Content);
        end();
        EXPECT_FALSE(button.hasFocus());
        // The focus skips the arrow and goes to the next widget.
        EXPECT_TRUE(after.hasFocus());
    }
}

} // namespace
