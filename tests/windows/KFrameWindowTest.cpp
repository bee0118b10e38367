/*
 * Tests a window that draws its own title bar and shadow. Frame gives it fixed measures, from
 * which the expected numbers follow. Tests on the plain fixture send events to the title bar
 * directly. Those on FrameOnDesktop use a real mouse, a window manager and a compositor, so they
 * wait for each effect, and isReady() has to succeed before they touch the window.
 */
#include "ui/windows/KFrameWindow.h"

#include "DialogTest.h"
#include "support/Compositor.h"
#include "support/VirtualDisplay.h"
#include "ui/popups/KFrameAction.h"
#include "ui/windows/KFrameClientWidget.h"
#include "ui/windows/KFrameTitleBar.h"
#include "ui/windows/NuvoBoxShadow.h"

#include <QScreen>
#include <QWindow>

#include <optional>

namespace {

using support::click;
using support::sendMouse;

class Frame : public KFrameWindow
{
public:
    Frame()
        : KFrameWindow(nullptr, KFrame::Close | KFrame::Maximize | KFrame::Minimize)
    {
        setClientSize({400, 200});
        setResizeEnabled(true);
        // The blur of 10 and the last argument of 2 make a margin of 12, which the offset of 4
        // turns into 8 above and 16 below. The window is thus 400 + 24 = 424 wide and 200 + 24 =
        // 224 high.
        setShadow(new NuvoBoxShadow(this, 0, 4, 10, Qt::black, 2), true);
    }

    QPoint centerOf(KFrame::WindowType button)
    {
        return titleBar()->mapToGlobal(titleBar()->action(button)->rect().center());
    }

    using KFrameWindow::setShadow;

protected:
    KFrameClientWidget* createClientWidget() override { return new KFrameClientWidget(this, this); }
};

class KFrameWindowTest : public DialogTest
{};

TEST_F(KFrameWindowTest, KeepsRoomForItsShadowExceptWhileItIsMaximised)
{
    Frame frame;
    frame.setHasBorder(true);
    frame.show();
    EXPECT_EQ(frame.size(), QSize(424, 224));
    // The title bar is inside the line around the frame.
    EXPECT_EQ(frame.titleBar()->pos(), QPoint(13, 9));
    frame.showMaximized();
    // Neither the shadow nor the line takes room in a maximised window.
    EXPECT_TRUE(waitFor([&] { return frame.titleBar()->pos() == QPoint(0, 0); }));
    frame.showNormal();
    EXPECT_TRUE(waitFor([&] { return frame.titleBar()->pos() == QPoint(13, 9); }));
    // Setting the same shadow again mustn't delete it, or the next line would read a dead object.
    frame.setShadow(frame.shadow(), true);
    EXPECT_EQ(frame.shadow()->blur(), 10) << "the shadow that it has already stays";
}

TEST_F(KFrameWindowTest, ItsUsualOutlineFollowsTheSkin)
{
    class Plain : public KFrameWindow
    {
    public:
        using KFrameWindow::KFrameWindow;

    protected:
        KFrameClientWidget* createClientWidget() override { return new KFrameClientWidget(this, this); }
    };
    Plain plain(nullptr, KFrame::Close);
    Plain colored(nullptr, KFrame::Close);
    // Recolours the shadow that the window made itself. From then on the colour counts as chosen
    // and the skin must leave it alone.
    colored.shadow()->setColor(Qt::red);
    Frame frame;
    const QColor light = plain.shadow()->color();
    skin.switchSkin("2018white_dark", false);
    QApplication::processEvents();
    EXPECT_NE(plain.shadow()->color(), light);
    EXPECT_EQ(colored.shadow()->color(), QColor(Qt::red)) << "the program's own colour";
    EXPECT_EQ(frame.shadow()->color(), QColor(Qt::black)) << "the program's own shadow";
}

TEST_F(KFrameWindowTest, ATitleBarTriggersTheButtonThatWasPressedAndReleased)
{
    Frame frame;
    frame.show();
    KFrameTitleBar* bar = frame.titleBar();
    bar->setContentsMargins(24, 18, 24, 6);
    bar->setFixedWidth(400);
    KFrameAction* close = bar->action(KFrame::Close);
    KFrameAction* maximize = bar->action(KFrame::Maximize);
    ASSERT_TRUE(close && maximize);
    // The buttons are lined up from the right: 400 - 24 = 376 is the right end of Close, which is
    // 22 wide and so begins at 354. Steps of 22 + 4 lead to 328 for Maximize and 302 for Minimize.
    EXPECT_EQ(close->rect(), QRect(354, 21, 22, 22));
    EXPECT_EQ(bar->action(KFrame::Minimize)->rect(), QRect(302, 21, 22, 22));

    sendMouse(bar, QEvent::MouseButtonPress, close->rect().center());
    // Releasing over another button triggers neither of the two.
    sendMouse(bar, QEvent::MouseButtonRelease, maximize->rect().center());
    EXPECT_TRUE(frame.isVisible() && !frame.isMaximized());
    // The first button's release went to another window.
    sendMouse(bar, QEvent::MouseButtonPress, close->rect().center());
    // The second press takes the place of the first, so a release over Close no longer matches.
    sendMouse(bar, QEvent::MouseButtonPress, maximize->rect().center());
    sendMouse(bar, QEvent::MouseButtonRelease, close->rect().center());
    EXPECT_TRUE(frame.isVisible());
    close->setEnabled(false);
    click(bar, close->rect().center());
    EXPECT_TRUE(frame.isVisible());
    close->setEnabled(true);
    click(bar, close->rect().center());
    EXPECT_FALSE(frame.isVisible());
}

TEST_F(KFrameWindowTest, CanBeMaximisedWithoutATitleBar)
{
    struct Plain : Frame
    {
        // Code that handles maximising has to cope with a null title bar. centerOf() can't be used
        // on this window.
        KFrameTitleBar* createTitleBar() override { return nullptr; }
    } plain;
    plain.show();
    plain.showMaximized();
    EXPECT_TRUE(waitFor([&] { return plain.clientWidget()->pos() == QPoint(0, 0); }));
}

TEST_F(KFrameWindowTest, StaysWideEnoughForItsButtons)
{
    Frame frame;
    frame.show();
    frame.resize(1, 1);
    const KFrameAction* minimize = frame.titleBar()->action(KFrame::Minimize);
    // Minimize is the leftmost button, so if its left edge isn't negative, the others fit as well.
    EXPECT_TRUE(waitFor([&] { return frame.width() < 200 && minimize->left() >= 0; }));
}

class FrameOnDesktop : public support::ManagedDisplay, public DialogTest
{
protected:
    FrameOnDesktop()
    {
        frame.move(300, 300);
        frame.show();
    }
    bool isReady()
    {
        return waitFor([&] { return frame.isActiveWindow() && frame.windowHandle()->isExposed(); });
    }

    // Optional, so that a test can end it while the window is open. It stands before the frame so
    // that blending is available when the frame is created.
    std::optional<support::Compositor> compositor{std::in_place};
    support::Mouse mouse;
    Frame frame;
};

TEST_F(FrameOnDesktop, IsMovedResizedMaximisedAndClosedByTheMouse)
{
    ASSERT_TRUE(isReady());
    const QPoint start = frame.pos();
    const QPoint caption = frame.titleBar()->mapToGlobal({100, 20});
    dragOnDesktop(mouse, caption, {80, 60});
    EXPECT_TRUE(waitFor([&] { return frame.pos() == start + QPoint(80, 60); }));

    const QSize size = frame.size();
    // The frame without its shadow. Three pixels beyond its corner the mouse is on the shadow,
    // which serves as the handle for resizing.
    const QRect inner = frame.shadow()->caculateClientRect(frame.rect());
    dragOnDesktop(mouse, frame.mapToGlobal(inner.bottomRight() + QPoint(3, 3)), {50, 40});
    EXPECT_TRUE(waitFor([&] { return frame.size() == size + QSize(50, 40); }));

    // The window gets mouse events again.
    const KFrameAction* close = frame.titleBar()->action(KFrame::Close);
    EXPECT_TRUE(waitFor([&] {
        // Going one pixel aside and back makes a real movement in each round, even if the pointer
        // is there already.
        mouse.moveTo(frame.centerOf(KFrame::Close) + QPoint(1, 1));
        mouse.moveTo(frame.centerOf(KFrame::Close));
        return close->state() & QStyle::State_MouseOver;
    }));

    const auto clickOn = [&](KFrame::WindowType button) {
        // The place is computed anew for each click, because the button moves when the window is
        // maximised.
        mouse.moveTo(frame.centerOf(button));
        mouse.press();
        mouse.release();
    };
    // The window's position may be reported later than its size.
    const QRect normal = frame.geometry();
    clickOn(KFrame::Maximize);
    EXPECT_TRUE(
        waitFor([&] { return frame.isMaximized() && frame.geometry() == frame.screen()->geometry(); }));
    // The same button restores the window, which must return to exactly the old geometry.
    clickOn(KFrame::Maximize);
    EXPECT_TRUE(waitFor([&] { return !frame.isMaximized() && frame.geometry() == normal; }));
    clickOn(KFrame::Close);
    EXPECT_TRUE(waitFor([&] { return !frame.isVisible(); }));
}

TEST_F(FrameOnDesktop, EndsWhereItsFrameDoesWhenNobodyBlendsWindows)
{
    ASSERT_TRUE(isReady());
    EXPECT_TRUE(waitFor([&] { return frame.mask().isEmpty(); }));
    // Without a compositor the shadow can't be blended with what lies behind, so the window is cut
    // to its frame: 12 from the left, 8 from the top.
    compositor.reset();
    EXPECT_TRUE(waitFor([&] { return !frame.mask().isEmpty(); }));
    EXPECT_EQ(frame.mask().boundingRect(), QRect(12, 8, 400, 200));
    // Without a shadow, the window is resized by its own edge.
    const QSize size = frame.size();
    // The point is 2 pixels inside the right edge and 12 above the lower one, and still resizes in
    // both directions.
    dragOnDesktop(mouse, frame.mapToGlobal(frame.mask().boundingRect().bottomRight() - QPoint(2, 12)),
                  {50, 40});
    EXPECT_TRUE(waitFor([&] { return frame.size() == size + QSize(50, 40); }));
}

TEST_F(KFrameWindowTest, RestoresItsSizeAfterOpeningMaximised)
{
    Frame window;
    window.showMaximized();
    window.showNormal();
    // The window was maximised before it had ever been shown at its normal size, so that size has
    // to come from the client size and the shadow's margins.
    EXPECT_EQ(window.size().shrunkBy(window.shadow()->shadowMargins()), window.clientSize());
}

} // namespace
