#include "platform/desktop/WindowPlacement.h"

#include "platform/LibraryFunction.h"
#include "platform/desktop/X11.h"

#include <QGuiApplication>
#include <QRegion>
#include <QVector>
#include <QWindow>

#include <private/qguiapplication_p.h>
#include <private/qhighdpiscaling_p.h>

#include <cmath>

#include <X11/Xlib.h>
#include <X11/extensions/shape.h>

namespace {

// Tells Qt that the mouse button was released. The window manager doesn't report this while it resizes a
// window, and Qt would send all mouse moves to the widget that was pressed.
void releaseMouse(const QPoint& position)
{
    const QWindow* const pressed = QGuiApplicationPrivate::currentMouseWindow;
    if (!pressed || !pressed->handle())
        return;
    const QPoint inside = QHighDpi::toNativePixels(pressed->mapFromGlobal(position), pressed);
    const QPoint onScreen = QHighDpi::toNativePixels(position, pressed->screen());
    xcb_button_release_event_t event = {};
    event.response_type = XCB_BUTTON_RELEASE;
    event.detail = XCB_BUTTON_INDEX_1;
    event.state = XCB_BUTTON_MASK_1;
    event.root = platform::rootWindow();
    event.event = xcb_window_t(pressed->winId());
    event.same_screen = 1;
    event.root_x = int16_t(onScreen.x());
    event.root_y = int16_t(onScreen.y());
    event.event_x = int16_t(inside.x());
    event.event_y = int16_t(inside.y());
    xcb_send_event(platform::xConnection(), false, event.event, XCB_EVENT_MASK_NO_EVENT,
                   reinterpret_cast<const char*>(&event));
}

// Sends the message _NET_WM_MOVERESIZE, which defines the directions.
void sendMoveResize(const QWindow& window, const QPoint& start, uint32_t direction, uint32_t button)
{
    xcb_client_message_event_t message = {};
    message.response_type = XCB_CLIENT_MESSAGE;
    message.format = 32;
    message.window = xcb_window_t(window.winId());
    message.type = platform::atom("_NET_WM_MOVERESIZE");
    message.data.data32[0] = uint32_t(start.x());
    message.data.data32[1] = uint32_t(start.y());
    message.data.data32[2] = direction;
    message.data.data32[3] = button;
    message.data.data32[4] = 1; // the request is from a program
    xcb_connection_t* connection = platform::xConnection();
    xcb_ungrab_pointer(connection, XCB_CURRENT_TIME);
    xcb_send_event(connection, false, platform::rootWindow(),
                   XCB_EVENT_MASK_SUBSTRUCTURE_REDIRECT | XCB_EVENT_MASK_SUBSTRUCTURE_NOTIFY,
                   reinterpret_cast<const char*>(&message));
}

void startByKeys(const QWindow& window, uint32_t direction)
{
    if (!platform::canMoveByKeys())
        return;
    const QPoint middle = QHighDpi::toNativePixels(window.geometry().center(), window.screen());
    sendMoveResize(window, middle, direction, 0);
    xcb_flush(platform::xConnection());
}

} // namespace

namespace platform {

bool canPlaceWindows()
{
    return !QGuiApplication::platformName().startsWith("wayland");
}

bool canCoverWindows()
{
    return isX11() && isCompositorRunning();
}

void stackBelow(const QWindow& window, quintptr otherHandle)
{
    if (!isX11() || !window.handle() || !otherHandle)
        return;
    xcb_connection_t* connection = xConnection();
    const uint32_t values[] = {uint32_t(otherHandle), XCB_STACK_MODE_BELOW};
    const auto cookie =
        xcb_configure_window_checked(connection, xcb_window_t(window.winId()),
                                     XCB_CONFIG_WINDOW_SIBLING | XCB_CONFIG_WINDOW_STACK_MODE, values);
    // The request fails if the other window was just closed.
    xcb_discard_reply(connection, cookie.sequence);
}

void leaveWindowList(const QWindow& window)
{
    if (!isX11() || !window.handle())
        return;
    const xcb_atom_t states[] = {atom("_NET_WM_STATE_SKIP_TASKBAR"), atom("_NET_WM_STATE_SKIP_PAGER")};
    xcb_change_property(xConnection(), XCB_PROP_MODE_REPLACE, xcb_window_t(window.winId()),
                        atom("_NET_WM_STATE"), XCB_ATOM_ATOM, 32, 2, states);
    // Some window managers give the focus to each window that takes it, even if it says that it needs none.
    QVector<uint32_t> protocols = listProperty(xcb_window_t(window.winId()), "WM_PROTOCOLS");
    if (protocols.removeAll(atom("WM_TAKE_FOCUS")) > 0)
        xcb_change_property(xConnection(), XCB_PROP_MODE_REPLACE, xcb_window_t(window.winId()),
                            atom("WM_PROTOCOLS"), XCB_ATOM_ATOM, 32, uint32_t(protocols.size()),
                            protocols.constData());
}

void setMouseRegion(const QWindow& window, const QRegion& region)
{
    if (!isX11() || !window.handle())
        return;
    const double scale = window.devicePixelRatio();
    QVector<XRectangle> rectangles;
    for (const QRect& rect : region) {
        const int left = int(std::floor(rect.x() * scale));
        const int top = int(std::floor(rect.y() * scale));
        const int right = int(std::ceil((rect.x() + rect.width()) * scale));
        const int bottom = int(std::ceil((rect.y() + rect.height()) * scale));
        rectangles.append({short(left), short(top), ushort(right - left), ushort(bottom - top)});
    }
    static const LibraryFunction<decltype(::XShapeCombineRectangles)> combineRectangles(
        "libXext.so.6", "XShapeCombineRectangles");
    combineRectangles(xDisplay(), window.winId(), ShapeInput, 0, 0, rectangles.data(), rectangles.size(),
                      ShapeSet, Unsorted);
}

bool startResizing(QWindow& window, Qt::Edges edges, const QPoint& mouse)
{
    if (!isX11())
        return window.startSystemResize(edges);
    if (!canMoveByKeys())
        return false;
    // Qt would return the mouse's position in this window, in which the mouse may never have been.
    const QPoint start = QHighDpi::toNativePixels(mouse, window.screen());
    const int upright = edges & Qt::LeftEdge ? 0 : edges & Qt::RightEdge ? 2 : 1;
    const int level = edges & Qt::TopEdge ? 0 : edges & Qt::BottomEdge ? 2 : 1;
    constexpr uint32_t directions[3][3] = {{0, 1, 2}, {7, 8, 3}, {6, 5, 4}}; // 8 moves the window
    if (directions[level][upright] == 8)
        return false;
    sendMoveResize(window, start, directions[level][upright], XCB_BUTTON_INDEX_1);
    releaseMouse(mouse);
    xcb_flush(xConnection());
    return true;
}

bool canMoveByKeys()
{
    return isX11() && listProperty(rootWindow(), "_NET_SUPPORTED").contains(atom("_NET_WM_MOVERESIZE"));
}

void startMovingByKeys(const QWindow& window)
{
    startByKeys(window, 10);
}

void startResizingByKeys(const QWindow& window)
{
    startByKeys(window, 9);
}

} // namespace platform
