/*
 * Talks to the X server directly to stack a window and limit its mouse input. Both functions do
 * nothing on other platforms or before the window has a platform handle.
 */
#include "platform/WindowPlacement.h"

#include <QGuiApplication>
#include <QRegion>
#include <QVector>
#include <QWindow>
#include <QX11Info>

#include <cmath>

#include <X11/Xlib.h>
#include <X11/extensions/shape.h>
#include <xcb/xcb.h>

namespace platform {

bool canPlaceWindows()
{
    return !QGuiApplication::platformName().startsWith("wayland");
}

void stackBelow(const QWindow& window, quintptr otherHandle)
{
    if (!QX11Info::isPlatformX11() || !window.handle() || !otherHandle)
        return;
    xcb_connection_t* connection = QX11Info::connection();
    // The values must follow the order of the mask's bits, so the sibling precedes the stack mode.
    const uint32_t values[] = {uint32_t(otherHandle), XCB_STACK_MODE_BELOW};
    const auto cookie =
        xcb_configure_window_checked(connection, xcb_window_t(window.winId()),
                                     XCB_CONFIG_WINDOW_SIBLING | XCB_CONFIG_WINDOW_STACK_MODE, values);
    // It fails when the other window has just closed.
    xcb_discard_reply(connection, cookie.sequence);
}

void setMouseRegion(const QWindow& window, const QRegion& region)
{
    if (!QX11Info::isPlatformX11() || !window.handle())
        return;
    const double scale = window.devicePixelRatio();
    QVector<XRectangle> rectangles;
    // Qt's coordinates are scaled to device pixels and rounded outwards, so that no edge is lost.
    // At scale 1.5, x 1 and width 3 give left 1 and right 6, thus width 5. An empty region lets no
    // mouse input through.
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
