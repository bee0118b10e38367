/*
 * Asks the X server for the windows that the window manager reports and keeps the viewable ones
 * that are neither desktop nor panel, topmost first. The helpers wait for each reply and turn a
 * missing one into an empty value, so a window that closes midway drops out of the result. On
 * platforms other than X11 the result is empty.
 */
#include "platform/TopLevelWindows.h"

#include <QX11Info>

#include <algorithm>
#include <cstdlib>
#include <memory>

#include <xcb/xcb.h>

namespace platform {

namespace {

// Counted in 32-bit units, as xcb_get_property() expects, so one reply carries at most 16384
// bytes.
constexpr uint32_t LongestList = 4096;

template<typename Reply>
using Answer = std::unique_ptr<Reply, decltype(&std::free)>;

template<typename Reply>
Answer<Reply> taken(Reply* reply)
{
    return {reply, &std::free};
}

xcb_atom_t atom(xcb_connection_t* connection, const QByteArray& name)
{
    // With true, the server doesn't create a missing atom but answers XCB_ATOM_NONE. A request for
    // that property fails, which gives an empty list.
    const auto cookie = xcb_intern_atom(connection, true, uint16_t(name.size()), name.constData());
    const auto reply = taken(xcb_intern_atom_reply(connection, cookie, nullptr));
    return reply ? reply->atom : xcb_atom_t(XCB_ATOM_NONE);
}

// A property that is a list of 32-bit values: windows or atoms.
QVector<uint32_t> listProperty(xcb_connection_t* connection, xcb_window_t window, xcb_atom_t property)
{
    const auto cookie = xcb_get_property(connection, false, window, property, XCB_ATOM_ANY, 0, LongestList);
    const auto reply = taken(xcb_get_property_reply(connection, cookie, nullptr));
    QVector<uint32_t> values;
    // The format is 0 if the window lacks the property. The length is in bytes: 12 bytes give
    // three values.
    if (reply && reply->format == 32) {
        const auto* data = static_cast<const uint32_t*>(xcb_get_property_value(reply.get()));
        std::copy_n(data, xcb_get_property_value_length(reply.get()) / 4, std::back_inserter(values));
    }
    return values;
}

bool isViewable(xcb_connection_t* connection, xcb_window_t window)
{
    const auto cookie = xcb_get_window_attributes(connection, window);
    const auto reply = taken(xcb_get_window_attributes_reply(connection, cookie, nullptr));
    return reply && reply->map_state == XCB_MAP_STATE_VIEWABLE;
}

QRect rectangleOf(xcb_connection_t* connection, xcb_window_t window, xcb_window_t root)
{
    const auto sizeCookie = xcb_get_geometry(connection, window);
    // The geometry's position is relative to the parent, which can be the window manager's frame,
    // so the window's corner is translated to the root. Both requests are sent before the first
    // wait, which saves a round trip.
    const auto placeCookie = xcb_translate_coordinates(connection, window, root, 0, 0);
    const auto size = taken(xcb_get_geometry_reply(connection, sizeCookie, nullptr));
    const auto place = taken(xcb_translate_coordinates_reply(connection, placeCookie, nullptr));
    return size && place ? QRect(place->dst_x, place->dst_y, size->width, size->height) : QRect();
}

} // namespace

QVector<TopLevelWindow> topLevelWindows()
{
    QVector<TopLevelWindow> windows;
    if (!QX11Info::isPlatformX11())
        return windows;
    xcb_connection_t* connection = QX11Info::connection();
    const auto root = xcb_window_t(QX11Info::appRootWindow());
    const xcb_atom_t type = atom(connection, "_NET_WM_WINDOW_TYPE");
    const xcb_atom_t desktop = atom(connection, "_NET_WM_WINDOW_TYPE_DESKTOP");
    const xcb_atom_t panel = atom(connection, "_NET_WM_WINDOW_TYPE_DOCK");
    const auto stack = listProperty(connection, root, atom(connection, "_NET_CLIENT_LIST_STACKING"));
    // The window manager lists them from the bottom.
    for (auto window = stack.crbegin(); window != stack.crend(); ++window) {
        const auto types = listProperty(connection, *window, type);
        // A window may close while it is looked at; its rectangle is empty then.
        const QRect rectangle = rectangleOf(connection, *window, root);
        // The attributes are asked for last, to spare the round trip for windows that are already
        // ruled out.
        if (!types.contains(desktop) && !types.contains(panel) && !rectangle.isEmpty() &&
            isViewable(connection, *window))
            windows.append({*window, rectangle});
    }
    return windows;
}

} // namespace platform
