/*
 * Checks a popover's layout, buttons, accessibility and keyboard use. The fixture's popover is
 * embedded in the window, and some tests add a second one that is a popup window of its own.
 * Unless a test sets other buttons, buttons() supplies two default ones, which the tests click,
 * replace and delete.
 */
#include "ui/popups/NuvoPopover.h"

#include "support/GuiTest.h"
#include "support/Input.h"
#include "support/ShippedSkin.h"
#include "ui/controls/NuvoButton.h"
#include "ui/controls/NuvoIconWidget.h"
#include "ui/controls/NuvoLabel.h"

#include <QAccessible>
#include <QPointer>

namespace {

class NuvoPopoverTest : public support::GuiTest
{
protected:
    NuvoPopoverTest()
    {
        window.resize(600, 400);
        window.show();
    }

    support::ShippedSkin skin;
    QWidget window;
    NuvoPopover popover{&window, Qt::Widget};
};

TEST_F(NuvoPopoverTest, TheIconIsBesideTheTitleOrTheText)
{
    // Long enough to wrap, so that the text's height depends on the width left beside the icon.
    popover.setDefaultText(QString("Some words ").repeated(20));
    popover.setIcon(NuvoPopover::EmbededIcon_Info);
    popover.popup(&window);
    const auto* const icon = popover.findChild<NuvoIconWidget*>();
    const auto* const text = popover.findChild<NuvoLabel*>();
    ASSERT_TRUE(icon && text);
    EXPECT_EQ(icon->y(), text->y());
    EXPECT_LT(icon->x(), text->x());
    const int width = text->width();
    EXPECT_GE(text->height(), text->heightForWidth(width));

    popover.setTitle("Title");
    // With a title, the icon moves up beside it and the text gains the icon's width. Without one,
    // the text must return to exactly its earlier width.
    EXPECT_LT(icon->y(), text->y());
    EXPECT_GT(text->width(), width);
    popover.setTitle(QString());
    EXPECT_EQ(text->width(), width);
}

TEST_F(NuvoPopoverTest, AClickMayReplaceTheButtonsThatItComesFrom)
{
    const QList<QAbstractButton*> old = popover.buttons();
    ASSERT_EQ(old.size(), 2);
    // Asking again must return the same buttons and not create new ones.
    EXPECT_EQ(popover.buttons(), old);
    EXPECT_TRUE(static_cast<NuvoButton*>(old[0])->isDefault());
    popover.popup(&window);

    const QPointer<QAbstractButton> clicked = old[0];
    const QPointer<QAbstractButton> kept = old[1];
    auto* const fresh = new NuvoButton("New");
    // The slot replaces the buttons while the first one is still in its click(). That button must
    // only be hidden at first and deleted later, and the second one must survive because it is in
    // the new list too.
    QObject::connect(old[0], &QAbstractButton::clicked, &popover, [&] { popover.setButtons({kept, fresh}); });
    clicked->click();
    EXPECT_TRUE(clicked && clicked->isHidden());
    EXPECT_TRUE(waitFor([&] { return !clicked; }));
    ASSERT_TRUE(kept);
    EXPECT_TRUE(waitFor([&] { return kept->isVisible() && fresh->isVisible(); }));
    EXPECT_LT(kept->x(), fresh->x());

    popover.removeButton(fresh);
    EXPECT_EQ(popover.buttons(), QList<QAbstractButton*>{kept});
    // When its last button is deleted from outside, the popover has to notice and offer two
    // default buttons again.
    delete kept;
    EXPECT_EQ(popover.buttons().size(), 2);
}

TEST_F(NuvoPopoverTest, AsAWindowItIsAsHighAsInAPage)
{
    NuvoPopover separate(&window, Qt::Popup);
    for (NuvoPopover* const shown : {&popover, &separate}) {
        shown->setTitle("New: comments beside the text");
        shown->setDefaultText("Select some words and write what you think of them.");
        shown->popup(&window);
    }
    // Both have the same title and text, so being a window must not change the height.
    EXPECT_EQ(separate.height(), popover.height());
}

TEST_F(NuvoPopoverTest, ScreenReadersHearADialogOrAPartOfThePage)
{
    NuvoPopover dialog(&window, Qt::Popup);
    dialog.setDefaultText("Text");
    const QAccessibleInterface* const heard = QAccessible::queryAccessibleInterface(&dialog);
    EXPECT_EQ(heard->role(), QAccessible::Dialog);
    // No title is set, so the text serves as the name.
    EXPECT_EQ(heard->text(QAccessible::Name), "Text");
    EXPECT_EQ(QAccessible::queryAccessibleInterface(&popover)->role(), QAccessible::Grouping);
}

TEST_F(NuvoPopoverTest, CanBeAnsweredFromTheKeyboard)
{
    // Hides the fixture's member of the same name, which is therefore reached through this.
    NuvoPopover window(&this->window, Qt::Popup);
    window.setDefaultText("Text");
    const QList<QAbstractButton*> buttons = window.buttons();
    int clicks = 0;
    QObject::connect(buttons[1], &QAbstractButton::clicked, [&] { ++clicks; });
    window.popup(&this->window);
    support::press(&window, Qt::Key_Tab);
    EXPECT_EQ(window.focusWidget(), buttons[0]);
    support::press(buttons[0], Qt::Key_Tab);
    // The space key goes to this button, so there is no point in going on without the focus there.
    ASSERT_EQ(window.focusWidget(), buttons[1]);
    support::press(buttons[1], Qt::Key_Space);
    EXPECT_EQ(clicks, 1);
    // Clicking the second button does not close the popover by itself, but Escape does, even when
    // it is sent to a button.
    EXPECT_TRUE(window.isVisible());
    support::press(buttons[1], Qt::Key_Escape);
    EXPECT_FALSE(window.isVisible());
}

} // namespace
