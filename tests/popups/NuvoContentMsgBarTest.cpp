/*
 * Checks a message bar in a host of 600 by 300 pixels: its place, focus, closing, buttons, added
 * widgets and growth with the font. Tests either build a bar themselves, fill it and show it on an
 * anchor, or let the static showTip create one and then look it up among the host's children.
 * Closing is animated, so they click the close button and wait until the bar is hidden or
 * destroyed.
 */
#include "ui/popups/NuvoContentMsgBar.h"

#include "support/GuiTest.h"
#include "support/Input.h"
#include "support/ShippedSkin.h"
#include "ui/controls/NuvoButton.h"
#include "ui/controls/NuvoCloseButton.h"
#include "ui/controls/NuvoIconWidget.h"
#include "ui/controls/NuvoLabel.h"
#include "ui/draw/Scaling.h"
#include "ui/popups/NuvoToastWidget.h"

#include <QAccessible>
#include <QLabel>
#include <QPointer>

namespace {

using Bar = NuvoContentMsgBar;

class NuvoContentMsgBarTest : public support::GuiTest
{
protected:
    NuvoContentMsgBarTest()
    {
        host.resize(600, 300);
        host.show();
    }

    support::ShippedSkin skin;
    QWidget host;
};

TEST_F(NuvoContentMsgBarTest, LiesAlongTheTopOfItsAnchor)
{
    QWidget page(&host);
    page.setGeometry(50, 40, 400, 200);
    page.show();
    Bar bar(&host);
    bar.setContent("Saved");
    bar.show(&page);
    EXPECT_EQ(bar.pos(), page.pos());
    EXPECT_EQ(bar.width(), 400);
    EXPECT_GE(bar.height(), 36);
    const int height = bar.height();
    // The bar must follow its anchor without another call of show: it moves from (50, 40) to (60,
    // 30) and widens from 400 to 500, but keeps its own height.
    page.setGeometry(60, 30, 500, 200);
    EXPECT_EQ(bar.geometry(), QRect(60, 30, 500, height));
}

TEST_F(NuvoContentMsgBarTest, IsAnAlertWithButtonsThatTabReaches)
{
    // Tab moves on from the widget that has the focus, so the host must be able to take it and
    // must have it before the first key press.
    host.setFocusPolicy(Qt::StrongFocus);
    host.activateWindow();
    host.setFocus();
    ASSERT_TRUE(waitFor([&] { return host.hasFocus(); }));
    ASSERT_TRUE(Bar::showTip(&host, Bar::T_Warning, "Open for reading", "Edit"));
    auto* const bar = host.findChild<Bar*>();
    EXPECT_EQ(QAccessible::queryAccessibleInterface(bar)->role(), QAccessible::Notification);
    support::press(&host, Qt::Key_Tab);
    EXPECT_TRUE(bar->defaultButton()->hasFocus());
    support::press(bar->defaultButton(), Qt::Key_Tab);
    const auto* const close = bar->findChild<NuvoCloseButton*>();
    EXPECT_TRUE(close->hasFocus());
    EXPECT_EQ(close->focusPolicy(), Qt::TabFocus) << "a click leaves the focus in the user's field";
}

TEST_F(NuvoContentMsgBarTest, SlidesAwayOnlyWhenItIsClosed)
{
    EXPECT_FALSE(Bar::showTip(&host, Bar::T_Warning, QString()));
    int clicks = 0;
    ASSERT_TRUE(Bar::showTip(
        &host, Bar::T_Warning, "Open for reading", "Edit", [&] { ++clicks; }, Bar::T_FilledButton,
        Bar::T_AlignDefault, 20, 20));
    // Becomes null when the bar is destroyed, which the last line waits for: a bar that showTip
    // made does not outlive its closing.
    const QPointer<Bar> bar = host.findChild<Bar*>();
    bar->defaultButton()->click();
    EXPECT_EQ(clicks, 1);
    // A host may disable the button while the bar slides in.
    auto* const close = bar->findChild<NuvoCloseButton*>();
    // Closing disables this button too, as checked below. The bar must not mistake the host's
    // change for a close, so it still has to arrive at y 0 and stay visible.
    close->setEnabled(false);
    EXPECT_LT(bar->y(), 0);
    EXPECT_TRUE(waitFor([&] { return bar->y() == 0; }));
    QCoreApplication::processEvents();
    EXPECT_TRUE(bar->isVisible());
    close->setEnabled(true);
    close->click();
    EXPECT_FALSE(close->isEnabled());
    EXPECT_TRUE(waitFor([&] { return !bar; }));
}

TEST_F(NuvoContentMsgBarTest, IsBackInItsPlaceWhenItIsShownAgain)
{
    // This bar belongs to the test, so closing it has to hide it without deleting it, and it can
    // be shown again.
    Bar bar(&host);
    bar.setContent("Saved");
    bar.setShowOffAnimationDuration(20);
    bar.show(&host);
    auto* const close = bar.findChild<NuvoCloseButton*>();
    close->click();
    EXPECT_TRUE(waitFor([&] { return !bar.isVisible(); }));
    // The slide has moved the bar out of its place and disabled its close button. Showing it
    // without the anchor must undo both.
    bar.setVisible(true);
    EXPECT_EQ(bar.y(), 0);
    EXPECT_TRUE(close->isEnabled());

    // If the page is hidden and shown, the bar continues as before.
    close->click();
    // Hiding the host in the middle of the slide must not count as a fresh start: the close button
    // stays disabled and the bar still ends up hidden.
    host.hide();
    host.show();
    EXPECT_FALSE(close->isEnabled());
    EXPECT_TRUE(waitFor([&] { return !bar.isVisible(); }));
}

TEST_F(NuvoContentMsgBarTest, AClickMayRemoveItsButton)
{
    Bar bar(&host);
    bar.setContent("Saved");
    // Without a default button there is nothing to remove, and the call says so by returning
    // false.
    EXPECT_FALSE(bar.removeDefaultButton());
    EXPECT_TRUE(bar.addDefaultButton("Undo", Bar::T_TextButton));
    bar.show(&host);
    // This runs inside the button's own click(), which would go on with a deleted object if the
    // button were destroyed here. The bar therefore forgets the button at once, and the QPointer
    // tells when it is really gone.
    QObject::connect(&bar, &Bar::defaultBtnClicked, [&] { EXPECT_TRUE(bar.removeDefaultButton()); });
    const QPointer<NuvoButton> button = bar.defaultButton();
    button->click();
    EXPECT_FALSE(bar.defaultButton());
    EXPECT_TRUE(waitFor([&] { return !button; }));
}

TEST_F(NuvoContentMsgBarTest, ItsButtonsLieBehindTheMessageInBothDirections)
{
    // Builds a new bar for the direction and returns the places of message, default button and
    // close button, in that order.
    const auto places = [&](Qt::LayoutDirection direction) {
        host.setLayoutDirection(direction);
        Bar bar(&host);
        bar.setContent(QString("Some words ").repeated(20));
        bar.addDefaultButton("Undo");
        bar.show(&host);
        QCoreApplication::processEvents();
        // Maps a part to the bar, as it may lie in a nested widget, and mirrors it for right to
        // left. In a bar 600 wide, a part at x 10 with width 50 becomes one at x 540, so both
        // directions can be compared as equal.
        const auto visual = [&](const QWidget* part) {
            return QStyle::visualRect(direction, bar.rect(),
                                      QRect(part->mapTo(&bar, QPoint()), part->size()));
        };
        return QList<QRect>{visual(bar.contentWidget()), visual(bar.defaultButton()),
                            visual(bar.findChild<NuvoCloseButton*>())};
    };
    const QList<QRect> usual = places(Qt::LeftToRight);
    EXPECT_LT(usual[0].right(), usual[1].left());
    EXPECT_LT(usual[1].right(), usual[2].left());
    EXPECT_EQ(places(Qt::RightToLeft), usual);
}

TEST_F(NuvoContentMsgBarTest, TakesOtherWidgetsBesideTheMessage)
{
    // Both labels are used in both rounds, so the test keeps them and deletes them at the end.
    auto* const first = new QLabel("First");
    auto* const second = new QLabel("Second");
    for (const auto align : {Bar::T_AlignDefault, Bar::T_AlignCenter}) {
        Bar bar(&host);
        bar.setContent("Saved");
        bar.show(&host);
        bar.setAlignType(align);
        EXPECT_TRUE(bar.injectCustomWidget(first));
        // A widget that is already in the bar is refused.
        EXPECT_FALSE(bar.injectCustomWidget(first));
        EXPECT_TRUE(bar.injectCustomWidget(second));
        // The bar only remembers widgets that follow a centred message.
        EXPECT_EQ(bar.hasCustomWidget(second), align == Bar::T_AlignCenter);
        // Lets the layout place the new widgets before their positions are read.
        QCoreApplication::processEvents();
        const QWidget* const message = bar.contentWidget();
        EXPECT_LT(message->x(), first->x());
        EXPECT_LT(first->x(), second->x());
        // 300 is the middle of the host. Behind a centred message, the first label starts to the
        // right of it, or else in the left half.
        EXPECT_EQ(first->x() < 300, align == Bar::T_AlignCenter);

        QLabel other("Other");
        // The widget to be replaced comes first. The other label is not in the bar yet, so this
        // order fails, and after the successful swap only the new label can be extracted.
        EXPECT_FALSE(bar.replaceCustomWidget(&other, first));
        EXPECT_TRUE(bar.replaceCustomWidget(first, &other));
        EXPECT_FALSE(bar.extractCustomWidget(first));
        EXPECT_TRUE(bar.extractCustomWidget(&other));
        EXPECT_TRUE(bar.extractCustomWidget(second));
        // A bar deletes the children that it still has at the end of the round, which would
        // destroy labels that the next round needs.
        for (QLabel* const label : {first, second, &other})
            label->setParent(nullptr);
    }
    delete first;
    delete second;
}

TEST_F(NuvoContentMsgBarTest, AnOpenBarOrToastGrowsWithTheUsersText)
{
    Bar bar(&host);
    bar.setIconType(Bar::T_Warning);
    bar.setContent("Open for reading");
    bar.addDefaultButton("Edit");
    bar.show(&host);
    NuvoToastWidget toast(&host, Qt::Widget);
    toast.setMessageType(NuvoToastWidget::MessageType_Success);
    toast.setText("Saved");
    toast.setOperationButtonText("Open");
    toast.setShowUpDuration(0);
    toast.show(&host);
    const int middle = toast.geometry().center().x();
    // Both windows are already open, so they have to adapt by themselves and not through another
    // call of show.
    Scaling::setUIFontScaleFactor(2);
    skin.setFontScalingFactor(2);
    // The list's type is spelled out because the two pointers have different types, from which
    // none could be deduced.
    for (const NuvoWidgetContainerWindow* const window :
         std::initializer_list<const NuvoWidgetContainerWindow*>{&bar, &toast}) {
        const auto* const button = window->findChild<NuvoButton*>();
        const auto* const icon = window->findChild<NuvoIconWidget*>();
        const QWidget* const content = window->contentWidget();
        // A part is whole if it has at least the size it asks for. The new layout may take some
        // turns of the event loop, so this is polled.
        const auto isWhole = [](const QWidget* part) {
            return part->width() >= part->sizeHint().width() && part->height() >= part->sizeHint().height();
        };
        EXPECT_TRUE(waitFor([&] {
            return isWhole(button) && isWhole(icon) && isWhole(content) &&
                   content->geometry().right() < button->mapTo(window, QPoint()).x();
        })) << window->metaObject()->className();
    }
    // The toast must grow to both sides. One pixel is allowed, since the centre of a
    // whole-numbered rectangle is rounded.
    EXPECT_NEAR(toast.geometry().center().x(), middle, 1);
    EXPECT_EQ(bar.defaultButton()->font(), bar.findChild<NuvoLabel*>()->font());
}

} // namespace
