#include "platform/WindowPlacement.h"

#include <QGuiApplication>
#include <QRegion>
#include <QVector>
#include <QWindow>
#include <QX11Info>

#include <cmath>
#include <cstdlib>
#include <memory>

#include <X11/Xlib.h>
#include <X11/extensions/shape.h>
#include <xcb/xcb.h>

namespace platform {

namespace {

// The window manager has put the windows into frames of its own: only it can arrange them.
void askWindowManager(xcb_window_t window, xcb_window_t sibling)
{
    const auto root = xcb_window_t(QX11Info::appRootWindow());
    xcb_configure_request_event_t request = {};
    request.response_type = XCB_CONFIGURE_REQUEST;
    request.parent = root;
    request.window = window;
    request.sibling = sibling;
    request.value_mask = XCB_CONFIG_WINDOW_SIBLING | XCB_CONFIG_WINDOW_STACK_MODE;
    request.stack_mode = XCB_STACK_MODE_BELOW;
    xcb_send_event(QX11Info::connection(), false, root,
                   XCB_EVENT_MASK_SUBSTRUCTURE_REDIRECT | XCB_EVENT_MASK_SUBSTRUCTURE_NOTIFY,
                   reinterpret_cast<const char*>(&request));
}

} // namespace

bool canPlaceWindows()
{
    return !QGuiApplication::platformName().startsWith("wayland");
}

void stackBelow(const QWindow& window, quintptr otherHandle)
{
    if (!QX11Info::isPlatformX11() || !window.handle() || !otherHandle)
        return;
    xcb_connection_t* connection = QX11Info::connection();
    const auto handle = xcb_window_t(window.winId());
    const uint32_t values[] = {uint32_t(otherHandle), XCB_STACK_MODE_BELOW};
    const auto cookie = xcb_configure_window_checked(
        connection, handle, XCB_CONFIG_WINDOW_SIBLING | XCB_CONFIG_WINDOW_STACK_MODE, values);
    const std::unique_ptr<xcb_generic_error_t, decltype(&std::free)> error(
        xcb_request_check(connection, cookie), &std::free);
    if (error)
        askWindowManager(handle, xcb_window_t(otherHandle));
}

void setMouseRegion(const QWindow& window, const QRegion& region)
{
    if (!QX11Info::isPlatformX11() || !window.handle())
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
    XShapeCombineRectangles(QX11Info::display(), window.winId(), ShapeInput, 0, 0, rectangles.data(),
                            rectangles.size(), ShapeSet, Unsorted);
}

} // namespace platform
