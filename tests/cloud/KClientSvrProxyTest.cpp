/*
 * Checks which window moves when a page is dragged, and where a maximised window lands when the
 * drag restores it.
 */
#include "services/cloud/KClientSvrProxy.h"
#include "support/ExtraScreen.h"
#include "support/GuiTest.h"

#include <QCursor>
#include <QGuiApplication>
#include <QScreen>
#include <QWindow>

namespace {

class KClientSvrProxyTest : public support::GuiTest
{
protected:
    KClientSvrProxy service;
};

} // namespace

TEST_F(KClientSvrProxyTest, DragsTheWindowAroundThoseThatBelongToIt)
{
    QWidget window;
    window.setGeometry(100, 100, 300, 200);
    QWidget owned(&window, Qt::Window);
    // The property marks the window as one to pass over. The search goes from the page past
    // `owned` up to `window`, which moves from (100, 100) by (5, -7) to (105, 93). Dragging
    // without a widget must do nothing.
    owned.setProperty(service.subOwnedWindowFlagPropName().toLatin1(), true);
    owned.move(10, 10);
    QWidget page(&owned);
    service.dragContainerWindow(&page, {5, -7});
    EXPECT_EQ(window.pos(), QPoint(105, 93));
    EXPECT_EQ(owned.pos(), QPoint(10, 10));
    service.dragContainerWindow(nullptr, {5, 5});
}

TEST_F(KClientSvrProxyTest, DraggingAMaximisedWindowRestoresItUnderTheMouse)
{
    constexpr QPoint corner{2000, 100};
    const support::ExtraScreen second({corner, QSize(1920, 1080)});
    QWindowSystemInterface::handlePrimaryScreenChanged(QGuiApplication::screens().last()->handle());
    // The restored window is 800 wide on a screen of 1920 and is centred under the mouse, but kept
    // within 0 and 1920 - 800 = 1120. A mouse at 900 gives 900 - 400 = 500; 1700 would give 1300
    // and is limited to 1120; 300 would give -100 and is raised to 0.
    for (const auto& [mouse, left] : {std::pair{1700, 1120}, {300, 0}, {900, 500}}) {
        QWidget window;
        window.setGeometry({corner + QPoint(50, 50), QSize(800, 600)});
        window.showMaximized();
        ASSERT_TRUE(waitFor([&] { return window.frameGeometry() == QRect(corner, QSize(1920, 1080)); }));
        const QPoint place(mouse, 10);
        QWindowSystemInterface::handleMouseEvent(window.windowHandle(), place, corner + place, Qt::NoButton,
                                                 Qt::NoButton, QEvent::MouseMove);
        ASSERT_TRUE(waitFor([&] { return QCursor::pos() == corner + place; }));
        service.dragContainerWindow(&window, {1, 1});
        EXPECT_FALSE(window.isMaximized());
        EXPECT_EQ(window.pos(), corner + QPoint(left, 0)) << "with the mouse at " << mouse;
    }
}
