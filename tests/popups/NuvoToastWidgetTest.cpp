/*
 * Checks the life of a NuvoToastWidget: it fades in, stays for a while, fades out and hides,
 * unless the mouse or the keyboard focus holds it. The fixture offers a window to show toasts in,
 * and setQuick() shortens the three phases so that a test can wait for the end. Other tests look
 * at the place of the toast, the wrapping of its text, its buttons and its transparency for the
 * mouse. Toasts made by the static functions delete themselves, so these tests find them as
 * children of the window.
 */
#include "ui/popups/NuvoToastWidget.h"

#include "support/GuiTest.h"
#include "support/Input.h"
#include "support/ShippedSkin.h"
#include "ui/controls/NuvoButton.h"
#include "ui/controls/NuvoClickableLabel.h"

#include <QAccessible>
#include <QHoverEvent>
#include <QLabel>
#include <QPointer>
#include <QPushButton>
#include <QScreen>
#include <QTimer>
#include <QWindow>

namespace {

using Toast = NuvoToastWidget;

class NuvoToastWidgetTest : public support::GuiTest
{
protected:
    NuvoToastWidgetTest()
    {
        window.setGeometry(50, 50, 600, 400);
        window.show();
    }

    // Without an argument there are no fades and the toast hides almost as soon as the event loop
    // runs. Whatever should hold it must therefore happen before events are processed.
    static void setQuick(Toast& toast, int fade = 0)
    {
        toast.setShowUpDuration(fade);
        toast.setShowStayDuration(1);
        toast.setShowOffDuration(fade);
    }

    support::ShippedSkin skin;
    QWidget window;
};

TEST_F(NuvoToastWidgetTest, ComesStaysAndGoes)
{
    for (const Qt::WindowType type : {Qt::Tool, Qt::Widget}) {
        for (const auto fade : {Toast::FadeType_Linear, Toast::FadeType_CubicMove}) {
            Toast toast(&window, type);
            toast.setText("Saved");
            toast.setFadeType(fade);
            // A toast that is shown again without fading in is opaque.
            for (const bool isAtAnchor : {true, false}) {
                // Comes after setFadeType(), which has fade durations of its own as long as none
                // has been set.
                setQuick(toast, 20);
                toast.setAutoHide(true);
                toast.show(&window);
                EXPECT_LT(toast.windowOpacity(), 1);
                EXPECT_TRUE(waitFor([&] { return !toast.isVisible(); }));
                // The fade-out leaves the toast translucent. The next show has no fade that would
                // raise the opacity, so it must be reset, whether the toast is shown by show() or
                // by setVisible().
                EXPECT_LT(toast.windowOpacity(), 1);

                toast.setShowUpDuration(0);
                toast.setAutoHide(false);
                if (isAtAnchor)
                    toast.show(&window);
                else
                    toast.setVisible(true);
                QCoreApplication::processEvents();
                EXPECT_EQ(toast.windowOpacity(), 1);
            }
        }
    }
}

TEST_F(NuvoToastWidgetTest, FadesFasterWhenSliding)
{
    Toast toast(&window);
    EXPECT_EQ(toast.showUpDuration(), 1000);
    toast.setFadeType(Toast::FadeType_CubicMove);
    EXPECT_EQ(toast.showOffDuration(), 360);
    // A negative duration counts as 0. Setting the time to stay doesn't affect the short fade of
    // the sliding type.
    toast.setShowStayDuration(-20);
    EXPECT_EQ(toast.showStayDuration(), 0);
    EXPECT_EQ(toast.showOffDuration(), 360);
    // Setting one fade duration ends the special default for both: the fade-out, which wasn't set,
    // goes from 360 back to 1000.
    toast.setShowUpDuration(500);
    EXPECT_EQ(toast.showOffDuration(), 1000);
}

TEST_F(NuvoToastWidgetTest, ATipDividesItsDuration)
{
    // The duration covers the fade-in and the stay; the fade-out comes on top. The stay gets up to
    // 3000 first, then the fade up to 1000, and the rest goes to the stay again: 3500 is 500 +
    // 3000, and 6000 is 1000 + 5000. Only -1 stands for the defaults, other negative values count
    // as 0.
    const struct
    {
        int duration, fade, stay;
    } cases[] = {{-1, 1000, 3000}, {6000, 1000, 5000}, {3500, 500, 3000}, {2000, 0, 2000}, {-7, 0, 0}};
    for (const auto& c : cases) {
        ASSERT_TRUE(Toast::showTip(&window, "Saved", QIcon(), c.duration));
        auto* const toast = window.findChild<Toast*>();
        EXPECT_EQ(toast->showUpDuration(), c.fade) << c.duration;
        EXPECT_EQ(toast->showOffDuration(), c.fade) << c.duration;
        EXPECT_EQ(toast->showStayDuration(), c.stay) << c.duration;
        // Otherwise findChild() could return this toast again in the next round.
        delete toast;
    }
    EXPECT_FALSE(Toast::showTip(&window, QString()));
    EXPECT_FALSE(Toast::showTip(nullptr, "Saved"));
    Toast::showLiteToast(&window, "Saved", Toast::MessageType_Success, true, false, 0, 0, 0);
    const QPointer<Toast> toast = window.findChild<Toast*>();
    ASSERT_TRUE(toast);
    EXPECT_TRUE(waitFor([&] { return !toast; }));
}

TEST_F(NuvoToastWidgetTest, IsTransparentForTheMouseWithoutButtons)
{
    Toast toast(&window, Qt::Tool);
    toast.setText("Saved");
    toast.setShowUpDuration(0);
    toast.show(&window);
    const auto letsThrough = [&] {
        // The flag tells the window system to pass the mouse on, the attribute does the same
        // within Qt. They have to agree, or clicks would get lost between the two. The toast must
        // have been shown before, as windowHandle() is null without a native window.
        const bool window = toast.windowHandle()->flags() & Qt::WindowTransparentForInput;
        EXPECT_EQ(window, toast.testAttribute(Qt::WA_TransparentForMouseEvents));
        return window;
    };
    EXPECT_TRUE(letsThrough());
    toast.setOperationButtonText("Undo");
    EXPECT_FALSE(letsThrough());
    // Either button is enough to make the toast take the mouse, so the close button appears before
    // the other one goes.
    toast.setDefaultCloseBtnVisible(true);
    toast.setOperationButtonVisible(false);
    EXPECT_FALSE(letsThrough());
    toast.setDefaultCloseBtnVisible(false);
    EXPECT_TRUE(letsThrough());
    // Changing the flags of a QWidget hides it, so the toast must have kept or restored its
    // visibility through all these switches.
    EXPECT_TRUE(toast.isVisible());
}

TEST_F(NuvoToastWidgetTest, AClickMayTurnTheButtonIntoALink)
{
    Toast toast(&window, Qt::Widget);
    toast.setText("Saved");
    toast.setOperationButtonText("Undo");
    // A null text doesn't replace the old one: the button still says "Undo" below.
    toast.setOperationButtonText(QString());
    toast.setShowUpDuration(0);
    toast.show(&window);
    int clicks = 0;
    QObject::connect(&toast, &Toast::operationButtonClicked, [&] {
        ++clicks;
        // Replaces the button while it is still sending its signal. It must not be destroyed
        // before click() has returned.
        toast.setOperationButtonType(Toast::OpButtonType_Link);
    });
    toast.findChild<NuvoButton*>()->click();
    EXPECT_EQ(toast.operationButtonText(), "Undo");
    auto* const link = toast.findChild<NuvoClickableLabel*>();
    ASSERT_TRUE(link);
    EXPECT_TRUE(link->isVisible());
    // The link reports through the same signal as the button, so the handler runs a second time.
    Q_EMIT link->labelClicked();
    EXPECT_EQ(clicks, 2);
}

TEST_F(NuvoToastWidgetTest, TheMouseHoldsItUntilItLeaves)
{
    Toast toast(&window, Qt::Widget);
    toast.setText("Saved");
    toast.setOperationButtonText("Undo");
    toast.setHoverStayModeEnabled(true);
    setQuick(toast);
    toast.show(&window);
    const auto hover = [&](QEvent::Type type) {
        // Sent by hand, so the test doesn't depend on where the real mouse pointer is.
        QHoverEvent event(type, toast.rect().center(), QPoint());
        QApplication::sendEvent(&toast, &event);
    };
    hover(QEvent::HoverMove);
    // Lets the event loop run for 50 milliseconds, far longer than the stay of 1, to prove that
    // the hovering holds the toast.
    QTimer later;
    later.setSingleShot(true);
    later.start(50);
    EXPECT_TRUE(waitFor([&] { return !later.isActive(); }));
    EXPECT_TRUE(toast.isVisible());
    hover(QEvent::HoverLeave);
    EXPECT_TRUE(waitFor([&] { return !toast.isVisible(); }));
}

TEST_F(NuvoToastWidgetTest, WrapsATextThatItsWindowWouldCutOff)
{
    Toast toast(&window, Qt::Widget);
    toast.setText("Saved");
    toast.show(&window);
    const QSize usual = toast.size();
    toast.setText(QString("Some words ").repeated(20));
    EXPECT_LE(toast.width(), window.width());
    EXPECT_GT(toast.height(), usual.height());
    toast.setDefaultTextAreaWidth(120);
    EXPECT_EQ(toast.defaultTextAreaWidth(), 120);
    // A width of 0 returns to the automatic one, which is limited by the window again.
    toast.setDefaultTextAreaWidth(0);
    EXPECT_LE(toast.width(), window.width());
    toast.setText("Saved");
    EXPECT_EQ(toast.size(), usual);
}

// While the window system shows a window, Qt loses its position if its size changes twice.
TEST_F(NuvoToastWidgetTest, AWrappedTextNeverMakesItWider)
{
    // Notes the greatest width the toast ever has, since a short excess between two layouts
    // wouldn't show in its final size. The filter returns false so that the toast still gets its
    // events.
    class Widest : public QObject
    {
    public:
        int width = 0;
        bool eventFilter(QObject*, QEvent* event) override
        {
            if (event->type() == QEvent::Resize)
                width = qMax(width, static_cast<QResizeEvent*>(event)->size().width());
            return false;
        }
    } widest;
    Toast toast(&window);
    toast.setText(QString("Some words ").repeated(40));
    toast.installEventFilter(&widest);
    toast.show(&window);
    QApplication::processEvents();
    toast.setText(QString("More words ").repeated(40));
    QApplication::processEvents();
    // Makes sure that a resize was seen at all. A width of 0 would pass the next check without
    // proving anything.
    EXPECT_GT(widest.width, 0);
    EXPECT_LE(widest.width, toast.screen()->availableGeometry().width() * 2 / 3);
}

TEST_F(NuvoToastWidgetTest, TabGoesToItsButtonsAndHoldsIt)
{
    QPushButton one("One", &window), two("Two", &window);
    one.show();
    two.show();
    window.activateWindow();
    one.setFocus();
    ASSERT_TRUE(waitFor([&] { return one.hasFocus(); }));
    for (const Qt::WindowType type : {Qt::Tool, Qt::Widget}) {
        Toast toast(&window, type);
        toast.setText("Saved");
        toast.setOperationButtonText("Undo");
        setQuick(toast);
        // Replaces the 1 from setQuick(), so that the toast is still there when Tab reaches it.
        // The timer below runs twice as long, so only the focus can be what keeps the toast open.
        toast.setShowStayDuration(30);
        toast.show(&window);
        auto* const button = toast.findChild<NuvoButton*>();
        support::press(&one, Qt::Key_Tab);
        ASSERT_TRUE(waitFor([&] { return button->hasFocus(); }));
        QAccessibleInterface* const heard = QAccessible::queryAccessibleInterface(&toast);
        EXPECT_EQ(heard->role(), QAccessible::Notification);
        EXPECT_EQ(heard->text(QAccessible::Name), "Saved");
        QTimer later;
        later.setSingleShot(true);
        later.start(60);
        EXPECT_TRUE(waitFor([&] { return !later.isActive(); }));
        EXPECT_TRUE(toast.isVisible());
        // The button is the last stop in the toast, so this Tab leaves it and lets it go.
        support::press(button, Qt::Key_Tab);
        EXPECT_TRUE(waitFor([&] { return !toast.isVisible(); }));
        // With the toast hidden, Tab must go straight from one button of the window to the other.
        one.setFocus();
        EXPECT_TRUE(waitFor([&] { return one.hasFocus(); }));
        support::press(&one, Qt::Key_Tab);
        EXPECT_TRUE(two.hasFocus());
        one.setFocus();
    }
}

TEST_F(NuvoToastWidgetTest, FollowsItsAnchorAndGoesWithItIfToldTo)
{
    QWidget anchor(&window);
    anchor.setGeometry(100, 100, 300, 200);
    anchor.show();
    Toast toast(&window, Qt::Tool);
    toast.setText("Saved");
    toast.setShowUpDuration(0);
    toast.setAnchorOffset({0, 5});
    toast.presetShowAnchor(&anchor);
    // The null anchor stands for the preset one.
    toast.show(nullptr, Qt::AlignLeft | Qt::AlignTop);
    EXPECT_EQ(toast.pos(), anchor.mapToGlobal({0, 5}));
    anchor.move(120, 130);
    EXPECT_EQ(toast.pos(), anchor.mapToGlobal({0, 5}));
    toast.show(nullptr, Qt::AlignRight | Qt::AlignVCenter);
    // AlignRight puts the left edge of the toast on the last column of the anchor, 300 - 1 = 299.
    // Vertically it is centred and then shifted by the offset: a height of 40 would give (200 -
    // 40) / 2 + 5 = 85.
    EXPECT_EQ(toast.pos(), anchor.mapToGlobal({299, (200 - toast.height()) / 2 + 5}));
    anchor.hide();
    EXPECT_TRUE(toast.isVisible());
    toast.setAutoVisible(true);
    // The anchor has to be visible again, because hiding a hidden widget has no effect that the
    // toast could notice.
    anchor.show();
    anchor.hide();
    EXPECT_FALSE(toast.isVisible());
}

TEST_F(NuvoToastWidgetTest, ALongMessageStaysOnTheDesktop)
{
    const QRect screen = window.screen()->availableGeometry();
    // The window is narrower than the message and stands at either edge of the screen, so a toast
    // merely centred on it would stick out.
    for (const int x : {screen.left(), screen.right() - 150}) {
        window.setGeometry(x, 100, 150, 200);
        Toast toast(&window, Qt::Tool);
        toast.setText("The file couldn't be saved because the disk is full");
        toast.setShowUpDuration(0);
        toast.show(&window);
        const auto* const message = toast.findChild<QLabel*>();
        EXPECT_GT(message->width(), 150);
        EXPECT_TRUE(screen.contains(QRect(message->mapToGlobal(QPoint()), message->size())));
    }
}

TEST_F(NuvoToastWidgetTest, CanBeDeletedWhileItsButtonHasTheFocus)
{
    auto* const parent = new QWidget;
    parent->resize(400, 300);
    parent->show();
    auto* const toast = new Toast(parent, Qt::Widget);
    toast->setText("Saved");
    toast->setOperationButtonText("Undo");
    toast->show(parent);
    parent->activateWindow();
    toast->findChild<NuvoButton*>()->setFocus();
    ASSERT_TRUE(waitFor([&] { return toast->isAncestorOf(QApplication::focusWidget()); }));
    // Deleting the parent destroys the toast while its button has the focus, so focus changes
    // arrive in the middle of the destruction. The test passes if that doesn't crash.
    delete parent;
}

} // namespace
