/*
 * Tests a shadow window that lies around a host widget, follows it and can serve as its resize
 * frame. The first fixture shows real windows on a display with a window manager and a compositor.
 * Those tests change the host, the pointer or the compositor, then poll with waitFor, because the
 * answers come asynchronously. The second fixture sends mouse events straight to the shadow and
 * checks the edge, cursor and host geometry that follow. The third renders the shadow into an
 * image and reads its alpha, or checks what it takes from a theme. A check without waitFor demands
 * that the shadow has reacted before the call returned.
 */
#include "ui/windows/NuvoShadowBorder.h"

#include "support/Compositor.h"
#include "support/Input.h"
#include "support/Mouse.h"
#include "support/PlatformName.h"
#include "support/ThemedTest.h"
#include "support/VirtualDisplay.h"
#include "ui/draw/KDrawHelperWidget.h"
#include "ui/draw/style/NuvoStyle.h"

#include <QCursor>
#include <QMenu>
#include <QTimer>
#include <QWindow>
#include <QX11Info>

#include <optional>

namespace {

// The shadow reaches this many pixels beyond each side of the host, so a host of 300 * 200 has a
// shadow of 320 * 220. Many coordinates in the tests are counted from it: in the shadow's own
// coordinates, the host begins at (10, 10).
constexpr int thickness = 10;

// Lists the direct children of the root window, which the X server reports in stacking order with
// the lowest first. A window that the window manager has put into a frame is not among them, as
// its parent is that frame.
QVector<quint64> windowsFromTheBottom()
{
    xcb_connection_t* connection = QX11Info::connection();
    const auto cookie = xcb_query_tree(connection, xcb_window_t(QX11Info::appRootWindow()));
    xcb_query_tree_reply_t* tree = xcb_query_tree_reply(connection, cookie, nullptr);
    const xcb_window_t* first = xcb_query_tree_children(tree);
    // The children lie inside the reply, so they are copied before it is freed.
    const QVector<quint64> windows(first, first + xcb_query_tree_children_length(tree));
    std::free(tree);
    return windows;
}

// Asks the server for the number that stands for a name. As only_if_exists is false, a name that
// is still unknown gets a new atom instead of none.
xcb_atom_t atomOf(const QByteArray& name)
{
    xcb_connection_t* connection = QX11Info::connection();
    const auto cookie = xcb_intern_atom(connection, false, uint16_t(name.size()), name.constData());
    xcb_intern_atom_reply_t* reply = xcb_intern_atom_reply(connection, cookie, nullptr);
    const xcb_atom_t atom = reply->atom;
    std::free(reply);
    return atom;
}

// Sends a request for the window to the window manager, as a task bar does.
void askWindowManager(const QWidget& window, const QByteArray& request, uint32_t argument)
{
    xcb_connection_t* connection = QX11Info::connection();
    // The unused data fields stay zero.
    xcb_client_message_event_t message = {};
    message.response_type = XCB_CLIENT_MESSAGE;
    message.format = 32;
    message.window = xcb_window_t(window.winId());
    message.type = atomOf(request);
    message.data.data32[0] = argument;
    // The request goes to the root window, with the window concerned named inside the message. The
    // two masks direct it to the client that has selected substructure events there, which is the
    // window manager.
    xcb_send_event(connection, false, xcb_window_t(QX11Info::appRootWindow()),
                   XCB_EVENT_MASK_SUBSTRUCTURE_REDIRECT | XCB_EVENT_MASK_SUBSTRUCTURE_NOTIFY,
                   reinterpret_cast<const char*>(&message));
    // xcb collects requests in a buffer. Without the flush, the message could stay there while the
    // test waits for its effect.
    xcb_flush(connection);
}

// Base classes are constructed in the order of this list, so ManagedDisplay is ready before
// GuiTest, and both are ready before the host is created.
class ShadowOnDesktop : public support::ManagedDisplay, public support::GuiTest
{
protected:
    ShadowOnDesktop()
    {
        compositor.emplace();
        // Without a frame or title bar, the host's own edges are the outer edges, and the shadow
        // adjoins them directly.
        host.setWindowFlag(Qt::FramelessWindowHint);
        host.setGeometry(200, 200, 300, 200);
    }

    // Returns whether the shadow is visible around its host, by the positions that the window system reports.
    bool surroundsHost(const QWidget& shadow)
    {
        // The order matters: a widget has no windowHandle() before its native window is created,
        // and a visible one has it. For a host at (200, 200) with 300 * 200 pixels, the shadow
        // must be at (190, 190) with 320 * 220. The host must have been shown before this is
        // called.
        return shadow.isVisible() && shadow.windowHandle()->isExposed() &&
               shadow.windowHandle()->geometry() ==
                   host.windowHandle()->geometry().adjusted(-thickness, -thickness, thickness, thickness);
    }

    // Drags the host's pressed right edge. Returns whether the window manager has made the host 40 pixels
    // wider.
    bool widenHost(support::Mouse& mouse, const QPoint& edge)
    {
        const bool isWider = waitFor([&] {
            // Repeated until the window manager has begun to resize the window.
            mouse.moveTo(edge + QPoint(30, 0));
            // Two different places in each round make sure that the pointer really moves.
            // Repeating a single place would cause no further motion events. The last place is 40
            // pixels from the start, so the width grows from 300 to 340.
            mouse.moveTo(edge + QPoint(40, 0));
            return host.width() == 340;
        });
        // Released after a failure too, so that the button doesn't stay pressed for what follows.
        mouse.release();
        return isWider;
    }

    // Optional, so that a test can end the compositor and start it again while windows are
    // showing. It is declared before the host and therefore outlives it.
    std::optional<support::Compositor> compositor;
    QWidget host;
};

// Takes one shadow through the changes that a host goes through: moving, resizing, the window
// states, minimising from outside, hiding and closing. Each step begins from the state that the
// previous one has waited for.
TEST_F(ShadowOnDesktop, FollowsItsHost)
{
    NuvoShadowBorder shadow(&host, nullptr, false, thickness);
    host.show();
    EXPECT_TRUE(waitFor([&] { return surroundsHost(shadow) && host.isActiveWindow(); }));
    host.move(350, 260);
    EXPECT_TRUE(waitFor([&] { return host.pos() == QPoint(350, 260) && surroundsHost(shadow); }));
    host.resize(400, 150);
    EXPECT_TRUE(waitFor([&] { return host.width() == 400 && surroundsHost(shadow); }));

    for (const Qt::WindowState state : {Qt::WindowMinimized, Qt::WindowMaximized, Qt::WindowFullScreen}) {
        host.setWindowState(state);
        // Waits for the window manager.
        EXPECT_TRUE(waitFor([&] {
            // The host is 400 pixels wide by now, so a greater width shows that it has been
            // maximised or fills the screen. A minimised window keeps its size and is recognised
            // by no longer being exposed.
            return state == Qt::WindowMinimized ? !host.windowHandle()->isExposed() : host.width() > 400;
        })) << state;
        // Not waited for: once the host has changed its state, the shadow must be hidden already.
        EXPECT_FALSE(shadow.isVisible()) << state;
        host.setWindowState(Qt::WindowNoState);
        EXPECT_TRUE(waitFor([&] {
            // The old width must be back before the next state is set, or the test for a width
            // above 400 could succeed by the previous state.
            return host.windowHandle()->isExposed() && host.width() == 400 && surroundsHost(shadow);
        })) << state;
    }
    // The window manager minimises both windows, but restores only the host.
    constexpr uint32_t iconicState = 3;
    // Marks the request as a direct action of the user, as a pager or task bar sends it. Window
    // managers may refuse an activation that an application asks for by itself.
    constexpr uint32_t byUser = 2;
    askWindowManager(host, "WM_CHANGE_STATE", iconicState);
    // The window manager releases a hidden window a little later. No user restores the host before that.
    EXPECT_TRUE(waitFor([&] {
        return host.isMinimized() && !shadow.isVisible() &&
               windowsFromTheBottom().contains(shadow.windowHandle()->winId());
    }));
    // As if the window manager had minimised the shadow before it was hidden.
    shadow.setWindowState(Qt::WindowMinimized);
    askWindowManager(host, "_NET_ACTIVE_WINDOW", byUser);
    EXPECT_TRUE(waitFor([&] { return surroundsHost(shadow) && !host.isMinimized(); }));

    host.hide();
    EXPECT_FALSE(shadow.isVisible());
    host.show();
    EXPECT_TRUE(waitFor([&] { return surroundsHost(shadow); }));

    // Runs only once exec() has started its event loop. Closing the host must end that loop with
    // 0, as no other window counts as open.
    QTimer::singleShot(0, &host, &QWidget::close);
    // Ends the loop with 1 if the shadow keeps it running, so that the test fails instead of
    // hanging.
    QTimer::singleShot(120000, [] { QCoreApplication::exit(1); });
    EXPECT_EQ(QApplication::exec(), 0) << "a shadow doesn't keep a program alive";
    EXPECT_FALSE(shadow.isVisible());
}

// Checks both ways to the focus: the shadow must not offer to take it, and must pass it on to the
// host if it gets it anyway.
TEST_F(ShadowOnDesktop, DoesntTakeTheKeyboard)
{
    NuvoShadowBorder shadow(&host, nullptr, true, thickness);
    host.show();
    ASSERT_TRUE(waitFor([&] { return surroundsHost(shadow) && host.isActiveWindow(); }));
    xcb_connection_t* connection = QX11Info::connection();
    // The length is given in units of 32 bits, so up to 100 atoms are read.
    const auto cookie = xcb_get_property(connection, false, xcb_window_t(shadow.winId()),
                                         atomOf("WM_PROTOCOLS"), XCB_ATOM_ATOM, 0, 100);
    xcb_get_property_reply_t* reply = xcb_get_property_reply(connection, cookie, nullptr);
    const auto* first = static_cast<const xcb_atom_t*>(xcb_get_property_value(reply));
    // value_len counts elements of the property's format, here atoms and not bytes.
    const QVector<xcb_atom_t> protocols(first, first + reply->value_len);
    std::free(reply);
    // Also proves that the list was really read. The next check would succeed with an empty list
    // as well.
    EXPECT_TRUE(protocols.contains(atomOf("WM_DELETE_WINDOW")));
    EXPECT_FALSE(protocols.contains(atomOf("WM_TAKE_FOCUS")));
    // Some window managers give it the focus nevertheless.
    QX11Info::setAppTime(xcb_timestamp_t(QX11Info::getTimestamp()));
    xcb_set_input_focus(connection, XCB_INPUT_FOCUS_PARENT, xcb_window_t(shadow.winId()),
                        xcb_timestamp_t(QX11Info::appTime()));
    EXPECT_TRUE(waitFor([&] {
        xcb_get_input_focus_reply_t* focus =
            xcb_get_input_focus_reply(connection, xcb_get_input_focus(connection), nullptr);
        const xcb_window_t window = focus->focus;
        std::free(focus);
        return window == host.winId();
    }));
}

// The shadow has no parent, so deleting the host doesn't delete it too. It must hide and forget
// its host during the deletion, as no events are processed before the checks.
TEST_F(ShadowOnDesktop, IsGoneWhenItsHostIsDeleted)
{
    auto* other = new QWidget;
    NuvoShadowBorder shadow(other, nullptr, false, thickness);
    other->show();
    EXPECT_TRUE(waitFor([&] { return shadow.isVisible(); }));
    delete other;
    EXPECT_FALSE(shadow.isVisible());
    EXPECT_EQ(shadow.host(), nullptr);
}

// Some window managers hide only the host's own frame when it goes to another workspace.
TEST_F(ShadowOnDesktop, IsHiddenWhileItsHostIsOnAnotherWorkspace)
{
    NuvoShadowBorder shadow(&host, nullptr, true, thickness);
    host.show();
    ASSERT_TRUE(waitFor([&] { return surroundsHost(shadow); }));
    xcb_connection_t* connection = QX11Info::connection();
    auto frame = xcb_window_t(host.winId());
    // Climbs from the host to the window directly below the root, which is the frame if the window
    // manager has added one. Without a frame, the loop ends after one round and frame is the host
    // itself.
    for (auto parent = frame; parent != QX11Info::appRootWindow();) {
        frame = parent;
        xcb_query_tree_reply_t* tree =
            xcb_query_tree_reply(connection, xcb_query_tree(connection, frame), nullptr);
        parent = tree->parent;
        std::free(tree);
    }
    // Imitates such a window manager: the host's own window isn't unmapped, so the shadow has to
    // notice that an ancestor has gone.
    xcb_unmap_window(connection, frame);
    xcb_flush(connection);
    EXPECT_TRUE(waitFor([&] { return !shadow.isVisible(); }));
    // Workspaces are counted from 0, so this is the second one. The way there and back makes the
    // window manager show the host again.
    askWindowManager(host, "_NET_WM_DESKTOP", 1);
    ASSERT_TRUE(waitFor([&] { return !host.windowHandle()->isExposed(); }));
    askWindowManager(host, "_NET_WM_DESKTOP", 0);
    EXPECT_TRUE(waitFor([&] { return surroundsHost(shadow); }));
}

// The old host must get its corners back when the shadow leaves it, and the new one must be cut in
// its place.
TEST_F(ShadowOnDesktop, GoesToAnotherHost)
{
    QWidget other;
    other.setGeometry(100, 100, 300, 200);
    other.show();
    NuvoShadowBorder shadow(&host, nullptr, false, thickness);
    shadow.setRadius(8);
    shadow.setCornerShrinkedHost(true);
    host.show();
    EXPECT_TRUE(waitFor([&] { return shadow.isVisible() && !host.mask().isEmpty(); }));
    // The other host is visible already, yet the shadow is expected to stay hidden until reset()
    // is called.
    shadow.attachHost(&other);
    EXPECT_TRUE(host.mask().isEmpty());
    EXPECT_FALSE(shadow.isVisible());
    shadow.reset();
    EXPECT_TRUE(waitFor([&] { return shadow.isVisible() && !other.mask().isEmpty(); }));
}

// Changes the look of a visible shadow. Its window has to take another size, as the drop shadows
// bring their own margins instead of the thickness given to the constructor.
TEST_F(ShadowOnDesktop, CanBeChangedWhileItShows)
{
    NuvoShadowBorder shadow(&host, &host, false, thickness);
    host.show();
    EXPECT_TRUE(waitFor([&] { return surroundsHost(shadow); }));
    // Measures how far the shadow reaches beyond the host's left side: 10 pixels at first, 72 as a
    // drop shadow, and 6 in the style of a tool tip.
    const auto margin = [&] { return host.x() - shadow.x(); };
    shadow.setPaintingMethod(NuvoShadowBorder::DropShadow);
    EXPECT_TRUE(waitFor([&] { return margin() == 72; }));
    shadow.setFundamentalStyle(NuvoShadowBorder::ToolTipShadow);
    EXPECT_TRUE(waitFor([&] { return margin() == 6; }));
    shadow.setPaintingMethod(NuvoShadowBorder::ThemeShadowBorder);
    EXPECT_TRUE(waitFor([&] { return shadow.isVisible(); }));
    shadow.setForceHide(true);
    EXPECT_TRUE(waitFor([&] { return !shadow.isVisible(); }));
    shadow.setForceHide(false);
    EXPECT_TRUE(waitFor([&] { return shadow.isVisible(); }));
}

// Switches the compositor off and on around a translucent host. Round corners come from
// transparency while there is a compositor, and from the host's mask while there is none.
TEST_F(ShadowOnDesktop, ShowsOnlyWhereWindowsCanBeTranslucent)
{
    // Ended before the shadow is created, so the shadow has to find out the initial state by
    // itself and not only react to a change.
    compositor.reset();
    host.setAttribute(Qt::WA_TranslucentBackground);
    NuvoShadowBorder shadow(&host, &host, false, thickness);
    shadow.setRadius(8);
    host.show();
    // The host's translucent corners would be black, so they are cut off.
    EXPECT_TRUE(waitFor([&] { return !host.mask().isEmpty() && !host.mask().contains(QPoint(0, 0)); }));
    EXPECT_FALSE(shadow.isVisible());
    compositor.emplace();
    EXPECT_TRUE(waitFor([&] { return surroundsHost(shadow); }));
    // With translucent windows the mask has to go, since its hard edge would replace the smooth
    // one.
    EXPECT_TRUE(host.mask().isEmpty());
    compositor.reset();
    EXPECT_TRUE(waitFor([&] { return !shadow.isVisible(); }));
}

// A shadow that resizes its host stays visible without a compositor, but its mask shrinks to a
// strip beside the host.
TEST_F(ShadowOnDesktop, IsAFrameToResizeTheHostWhereThereAreNoShadows)
{
    NuvoShadowBorder shadow(&host, &host, true, thickness);
    host.show();
    const QPoint outermost(0, 100);
    // In the shadow's coordinates, the host begins at x = 10, so x = 9 is the column that touches
    // it, and x = 0 is the farthest from it.
    const QPoint besideHost(thickness - 1, 100);
    EXPECT_TRUE(waitFor([&] { return surroundsHost(shadow) && shadow.mask().contains(outermost); }));
    compositor.reset();
    EXPECT_TRUE(waitFor([&] { return !shadow.mask().contains(outermost); }));
    EXPECT_TRUE(shadow.mask().contains(besideHost));
    EXPECT_TRUE(surroundsHost(shadow));
}

TEST_F(ShadowOnDesktop, LetsTheMouseThroughUnlessItResizesItsHost)
{
    QWidget below;
    // Larger than the shadow on every side, so that the pointer finds this window wherever the
    // shadow lets it through.
    below.setGeometry(100, 100, 600, 500);
    below.show();
    NuvoShadowBorder shadow(&host, &host, false, thickness);
    host.show();
    EXPECT_TRUE(waitFor([&] { return surroundsHost(shadow); }));
    // This is (195, 250): 5 pixels left of the host, in the middle of the strip from 190 to 199.
    const QPoint inShadow = host.geometry().topLeft() - QPoint(5, -50);
    QCursor::setPos(inShadow);
    EXPECT_TRUE(waitFor([&] { return below.underMouse(); }));
    shadow.setNeedResize(true);
    // Another place than before, because setting the pointer to where it is already would cause no
    // event.
    QCursor::setPos(inShadow + QPoint(0, 10));
    EXPECT_TRUE(waitFor([&] { return shadow.underMouse(); }));
    QCursor::setPos(host.geometry().center());
    EXPECT_TRUE(waitFor([&] { return host.underMouse(); })) << "the host may lie below its shadow";
}

// The press lands on the shadow, but the host must change its size, and the shadow must then
// follow the new size.
TEST_F(ShadowOnDesktop, TheWindowManagerResizesTheHostByTheShadowsEdge)
{
    NuvoShadowBorder shadow(&host, &host, true, thickness);
    host.show();
    EXPECT_TRUE(waitFor([&] { return surroundsHost(shadow); }));
    support::Mouse mouse;
    // The shadow is 320 wide and begins at (190, 190), so this is (507, 290), in the strip to the
    // right of the host's last column, 499.
    const QPoint edge = shadow.mapToGlobal({shadow.width() - 3, 100});
    mouse.moveTo(edge);
    EXPECT_TRUE(waitFor([&] { return shadow.underMouse(); }));
    mouse.press();
    EXPECT_TRUE(widenHost(mouse, edge));
    EXPECT_TRUE(waitFor([&] { return surroundsHost(shadow); }));
    // Only the right edge was dragged, so the left and top ones must not have moved.
    EXPECT_EQ(host.pos(), QPoint(200, 200));
}

TEST_F(ShadowOnDesktop, TheHostsOwnEdgesResizeItWhereShadowsCantBePlaced)
{
    // Makes the platform look like one where a window can't choose its place on the screen. It is
    // created before the shadow, which therefore meets this name from the beginning.
    const support::PlatformName wayland("wayland");
    QWidget content(&host);
    // The child covers the whole host and gets its mouse events. The edge must be recognised all
    // the same, and the child's own cursor must come back when the pointer leaves the edge.
    content.resize(1000, 1000);
    content.setCursor(Qt::IBeamCursor);
    NuvoShadowBorder shadow(&host, &host, true, thickness);
    host.show();
    support::Mouse mouse;
    const auto showsAt = [&](const QPoint& place, Qt::CursorShape cursor) {
        return waitFor([&] {
            // Moved again in each round, in case the window isn't ready for the first movement.
            mouse.moveTo(place);
            return host.windowHandle()->cursor().shape() == cursor;
        });
    };
    // This is (497, 300), 3 pixels inside the host, whose last column is 499. Ten pixels further
    // left, at 487, the edge no longer counts.
    const QPoint edge(200 + 300 - 3, 300);
    EXPECT_TRUE(showsAt(edge, Qt::SizeHorCursor));
    EXPECT_TRUE(showsAt(edge - QPoint(10, 0), Qt::IBeamCursor));
    EXPECT_TRUE(showsAt(edge, Qt::SizeHorCursor));
    mouse.press();
    // The drag must not begin before the application knows of the press.
    EXPECT_TRUE(waitFor([] { return QApplication::mouseButtons() == Qt::LeftButton; }));
    EXPECT_TRUE(widenHost(mouse, edge));
    EXPECT_FALSE(shadow.isVisible());
}

// Leaves the move to the window manager on each press, so that the widget itself doesn't handle
// the dragging.
class DraggedWindow : public QWidget
{
protected:
    void mousePressEvent(QMouseEvent*) override { windowHandle()->startSystemMove(); }
};

// Many window managers report the position only when the user releases the mouse button.
TEST_F(ShadowOnDesktop, GoesAlongWhileTheWindowManagerMovesTheHost)
{
    DraggedWindow dragged;
    dragged.setWindowFlag(Qt::FramelessWindowHint);
    dragged.setGeometry(100, 100, 300, 200);
    NuvoShadowBorder shadow(&dragged, &dragged, false, thickness);
    dragged.show();
    EXPECT_TRUE(waitFor([&] {
        return shadow.isVisible() && shadow.windowHandle()->isExposed() &&
               dragged.windowHandle()->isExposed();
    }));
    support::Mouse mouse;
    mouse.moveTo({200, 200});
    mouse.press();
    EXPECT_TRUE(waitFor([] { return QApplication::mouseButtons() == Qt::LeftButton; }));
    EXPECT_TRUE(waitFor([&] {
        // Two places again, so that each round causes motion. From the press at (200, 200) to
        // (300, 260) the pointer goes 100 to the right and 60 down, which takes the host from
        // (100, 100) to (200, 160). The shadow's corner lies 10 pixels before that, at (190, 150).
        // The button is still pressed while this is checked.
        mouse.moveTo({290, 250});
        mouse.moveTo({300, 260});
        return dragged.pos() == QPoint(200, 160) && shadow.pos() == QPoint(190, 150);
    }));
    mouse.release();
}

// A menu has a single shadow: attaching again or changing its look must give back the same object,
// not add a second one.
TEST_F(ShadowOnDesktop, AMenusLiesDirectlyBelowIt)
{
    QMenu menu;
    menu.addAction("entry");
    NuvoShadowBorder* shadow = KDrawHelper::attachMenuShadowBorder(&menu, true);
    EXPECT_EQ(KDrawHelper::attachMenuShadowBorder(&menu, true), shadow);
    EXPECT_EQ(KDrawHelper::setMenuWidgetShadow(&menu, 4, false), shadow);
    menu.popup({300, 300});
    EXPECT_TRUE(waitFor([&] { return shadow->isVisible() && shadow->windowHandle()->isExposed(); }));
    EXPECT_TRUE(shadow->geometry().contains(menu.geometry()));
    const QVector<quint64> windows = windowsFromTheBottom();
    // Neighbouring indexes mean that no other window lies between the two. Both are looked up
    // among the root's children.
    EXPECT_EQ(windows.indexOf(shadow->windowHandle()->winId()) + 1,
              windows.indexOf(menu.windowHandle()->winId()));
    menu.close();
    EXPECT_FALSE(shadow->isVisible());
}

// Tests without a window manager. The host of 200 * 100 at (100, 100) has a shadow of 220 * 120 at
// (90, 90), and the mouse positions in these tests are relative to the shadow.
class ShadowBorder : public support::GuiTest
{
protected:
    ShadowBorder() { host.setGeometry(100, 100, 200, 100); }

    void show(NuvoShadowBorder& shadow)
    {
        host.show();
        // A failed ASSERT leaves only this function, so the calling test goes on.
        ASSERT_TRUE(waitFor([&] { return shadow.isVisible(); }));
    }

    QWidget host;
};

TEST_F(ShadowBorder, KnowsTheHostsEdgeUnderTheMouse)
{
    NuvoShadowBorder shadow(&host, &host, true, thickness);
    shadow.setRadius(8);
    show(shadow); // 220 * 120
    // With a thickness of 10, the strips are x = 0 to 9 and 210 to 219, and y = 0 to 9 and 110 to
    // 119. The place (15, 15) is 5 pixels inside the host's corner, which the radius of 8 rounds
    // off.
    const struct
    {
        QPoint position;
        NuvoShadowBorder::TYPE_BORDER border;
        Qt::CursorShape cursor;
    } places[] = {
        {{3, 60}, NuvoShadowBorder::LeftBorder, Qt::SizeHorCursor},
        {{217, 60}, NuvoShadowBorder::RightBorder, Qt::SizeHorCursor},
        {{110, 3}, NuvoShadowBorder::TopBorder, Qt::SizeVerCursor},
        {{110, 117}, NuvoShadowBorder::BottomBorder, Qt::SizeVerCursor},
        {{3, 3}, NuvoShadowBorder::TopLeftBorder, Qt::SizeFDiagCursor},
        {{217, 117}, NuvoShadowBorder::BottomRightBorder, Qt::SizeFDiagCursor},
        {{217, 3}, NuvoShadowBorder::TopRightBorder, Qt::SizeBDiagCursor},
        {{3, 117}, NuvoShadowBorder::BottomLeftBorder, Qt::SizeBDiagCursor},
        {{3, 15}, NuvoShadowBorder::TopLeftBorder, Qt::SizeFDiagCursor},  // near the corner
        {{15, 15}, NuvoShadowBorder::TopLeftBorder, Qt::SizeFDiagCursor}, // inside the rounded corner
        {{110, 60}, NuvoShadowBorder::NoBorder, Qt::ArrowCursor},
    };
    for (const auto& place : places) {
        // Adds the position to a failure, as the checks have the same source line for each place.
        SCOPED_TRACE(testing::Message() << place.position.x() << ", " << place.position.y());
        support::sendMouse(&shadow, QEvent::MouseMove, place.position);
        EXPECT_EQ(shadow.getHoverType(), place.border);
        EXPECT_EQ(shadow.cursor().shape(), place.cursor);
    }
}

// Without a window manager, the shadow resizes the host itself.
TEST_F(ShadowBorder, ResizesTheHostWhereNobodyElseDoes)
{
    NuvoShadowBorder shadow(&host, &host, true, thickness);
    host.setMinimumWidth(150);
    show(shadow);
    // Both places are relative to the shadow where it is before the drag. A negative one lies
    // outside it, as when the pointer leaves the window with the button pressed.
    const auto drag = [&](const QPoint& from, const QPoint& to) {
        support::sendMouse(&shadow, QEvent::MouseButtonPress, from);
        support::sendMouse(&shadow, QEvent::MouseMove, to);
        support::sendMouse(&shadow, QEvent::MouseButtonRelease, to);
    };
    // Pulls the left edge 20 pixels outwards: x goes from 100 to 80 and the width from 200 to 220.
    // The 20 pixels downwards don't count for a side edge.
    drag({3, 60}, {-17, 80});
    EXPECT_EQ(host.geometry(), QRect(80, 100, 220, 100));
    // The corner is dragged by (200, 10). The width would shrink from 220 to 20, but the minimum
    // is 150, so the left edge stops at 300 - 150 = 150. The top goes from 100 to 110, and the
    // height from 100 to 90.
    drag({3, 3}, {203, 13});
    EXPECT_EQ(host.geometry(), QRect(150, 110, 150, 90)) << "the right edge stays where it is";
    // A double click on the top edge stretches the host to the top of the screen. The bottom stays
    // at 110 + 90 = 200, so the height becomes 200.
    support::sendMouse(&shadow, QEvent::MouseButtonDblClick, {80, 3});
    EXPECT_EQ(host.geometry(), QRect(150, 0, 150, 200));

    shadow.setNeedResize(false);
    drag({3, 60}, {-17, 80});
    EXPECT_EQ(host.geometry(), QRect(150, 0, 150, 200));
}

class ShadowLook : public support::ThemedTest
{
protected:
    ShadowLook()
        : shadow(&host, &host, false, thickness)
    {
        host.setGeometry(100, 100, 200, 160);
    }

    // Shows the host and paints its shadow into a transparent image, so that each pixel's alpha
    // comes from the shadow alone. The empty flags leave out the window's background and child
    // widgets.
    QImage picture()
    {
        host.show();
        EXPECT_TRUE(waitFor([&] { return shadow.isVisible(); }));
        QImage image(shadow.size(), QImage::Format_ARGB32_Premultiplied);
        image.fill(Qt::transparent);
        shadow.render(&image, QPoint(), QRegion(), QWidget::RenderFlags());
        return image;
    }
    // Returns the shadow's alpha just outside the middle of the host's left, top, right and bottom sides.
    std::vector<int> alphaAround()
    {
        // Taken first, because it shows the host and waits for the shadow, whose position is
        // needed next.
        const QImage image = picture();
        // The host's rectangle in the shadow's coordinates, two pixels larger on each side. With
        // margins of 10, the host begins at x = 10 and the left sample lies at x = 8.
        const QRect around = host.geometry().translated(-shadow.pos()).adjusted(-2, -2, 2, 2);
        const QPoint center = around.center();
        std::vector<int> alphas;
        for (const QPoint& place : {QPoint(around.left(), center.y()), QPoint(center.x(), around.top()),
                                    QPoint(around.right(), center.y()), QPoint(center.x(), around.bottom())})
            alphas.push_back(qAlpha(image.pixel(place)));
        return alphas;
    }

    // Must be declared before the shadow, which gets its address. The shadow is then destroyed
    // first and removes itself from the host's children, so the host doesn't delete it a second
    // time.
    QWidget host;
    NuvoShadowBorder shadow;
};

TEST_F(ShadowLook, EveryPaintingMethodShadesAllSidesOfTheHost)
{
    NuvoStyle style;
    shadow.setStyle(&style);
    shadow.setShadowStarterColor(Qt::black);
    for (const auto method : {NuvoShadowBorder::NormalShadow, NuvoShadowBorder::RingShadow,
                              NuvoShadowBorder::DropShadow, NuvoShadowBorder::ThemeShadowBorder}) {
        shadow.setPaintingMethod(method);
        shadow.setFundamentalShadowColor(Qt::black);
        EXPECT_THAT(alphaAround(), testing::Each(testing::Gt(10))) << method;
        // Makes the next method begin with a hidden host, so that its picture comes from showing
        // the shadow anew.
        host.hide();
    }
}

// The samples are in the order left, top, right, bottom. The sides must be about equal, the bottom
// darker and the top lighter.
TEST_F(ShadowLook, ADropShadowFallsDownwardsAndFitsItsHost)
{
    shadow.setPaintingMethod(NuvoShadowBorder::DropShadow);
    shadow.setFundamentalStyle(NuvoShadowBorder::PopupShadow);
    shadow.setFundamentalShadowColor(Qt::black);
    std::vector<int> alphas = alphaAround();
    EXPECT_NEAR(alphas[0], alphas[2], 2);
    EXPECT_GT(alphas[3], alphas[0]);
    EXPECT_LT(alphas[1], alphas[0]);
    // The shadow is shifted down by 12 pixels: 44 - 12 = 32 remain above, and 44 + 12 = 56 are
    // below. With the host at (100, 100) and 200 * 160, the shadow is at (56, 68) with 288 * 248.
    const QMargins margins(44, 32, 44, 56);
    EXPECT_EQ(shadow.geometry(), host.geometry().marginsAdded(margins));
    // A larger host gets the same shadow from the cached image.
    host.resize(600, 500);
    EXPECT_THAT(alphaAround(), testing::Pointwise(testing::Le(), alphas));
    host.resize(200, 160);
    // Back at the first size, the result must be exactly the same, so the cached image wasn't
    // altered by the larger host.
    EXPECT_EQ(alphaAround(), alphas);
}

// Reads the look from a class of the theme. The second theme lacks most of the entries, and what
// the first one set must then fall back to its default instead of remaining. The shadow's colour
// may be named "shadow" or "shadow-color".
TEST_F(ShadowLook, FollowsTheThemeClassOfItsHost)
{
    setTheme("<style class=\"Card\"><hint name=\"borderRadius\" value=\"6\"/>"
             "<hint name=\"shadow-Border\" value=\"1\"/><color name=\"border\" value=\"#ff0000\"/>"
             "<color name=\"shadow\" value=\"#00ff00\"/><hint name=\"shadow_OffsetY\" value=\"3\"/></style>");
    shadow.setBorderThemeClass("Card");
    EXPECT_EQ(shadow.radius(), 6);
    EXPECT_EQ(shadow.activeBorderColor(), QColor("#ff0000"));
    EXPECT_EQ(shadow.shadowStarterColor(), QColor("#00ff00"));
    EXPECT_EQ(shadow.shadowOffset(), QPoint(0, 3));

    setTheme("<style class=\"Card\"><color name=\"shadow-color\" value=\"#0000ff\"/></style>");
    // Makes the shadow read its class again, although the name of the class stays the same.
    Q_EMIT skin.inner_skinChanged();
    EXPECT_EQ(shadow.radius(), 0);
    EXPECT_FALSE(shadow.activeBorderColor().isValid());
    EXPECT_EQ(shadow.shadowStarterColor(), QColor("#0000ff"));
    EXPECT_EQ(shadow.shadowOffset(), QPoint());
}

// The pieces in the host's corners are hidden while the user resizes the host.
TEST_F(ShadowLook, PiecesInTheCornersComeBackAfterResizing)
{
    shadow.setCornersInstrusion(4);
    shadow.setReExposeIntrusionDelay(20);
    // Called only to show both windows; the image isn't needed.
    picture();
    // The first appearance has to be over before the signals are recorded, or its own signal could
    // be counted too.
    EXPECT_TRUE(waitFor([&] { return shadow.allowDisplayInstrusion(); }));
    std::vector<bool> exposed;
    QObject::connect(&shadow, &NuvoShadowBorder::intrusionExposeChanged,
                     [&](bool isExposed) { exposed.push_back(isExposed); });
    host.resize(300, 200);
    // The second resize comes while the pieces are hidden already, so it must not announce that
    // again: two resizes give one false and, after the delay, one true.
    host.resize(310, 200);
    EXPECT_TRUE(waitFor([&] { return exposed.size() == 2; }));
    EXPECT_THAT(exposed, testing::ElementsAre(false, true));
}

} // namespace
