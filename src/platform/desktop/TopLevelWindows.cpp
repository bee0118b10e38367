#include "platform/desktop/TopLevelWindows.h"

#include "platform/desktop/X11.h"

#include <QGuiApplication>
#include <QWindow>

namespace platform {

namespace {

bool isViewable(xcb_connection_t* connection, xcb_window_t window)
{
    const auto cookie = xcb_get_window_attributes(connection, window);
    const auto reply = taken(xcb_get_window_attributes_reply(connection, cookie, nullptr));
    return reply && reply->map_state == XCB_MAP_STATE_VIEWABLE;
}

QRect rectangleOf(xcb_connection_t* connection, xcb_window_t window)
{
    const auto sizeCookie = xcb_get_geometry(connection, window);
    const auto placeCookie = xcb_translate_coordinates(connection, window, rootWindow(), 0, 0);
    const auto size = taken(xcb_get_geometry_reply(connection, sizeCookie, nullptr));
    const auto place = taken(xcb_translate_coordinates_reply(connection, placeCookie, nullptr));
    return size && place ? QRect(place->dst_x, place->dst_y, size->width, size->height) : QRect();
}

class HiddenWindow : public QWindow
{};

} // namespace

QVector<TopLevelWindow> topLevelWindows()
{
    QVector<TopLevelWindow> windows;
    if (!isX11())
        return windows;
    xcb_connection_t* connection = xConnection();
    const xcb_atom_t desktop = atom("_NET_WM_WINDOW_TYPE_DESKTOP");
    const xcb_atom_t panel = atom("_NET_WM_WINDOW_TYPE_DOCK");
    const auto stack = listProperty(rootWindow(), "_NET_CLIENT_LIST_STACKING");
    // The window manager's list begins with the lowest window.
    for (auto window = stack.crbegin(); window != stack.crend(); ++window) {
        const auto types = listProperty(*window, "_NET_WM_WINDOW_TYPE");
        // If a window is closed meanwhile, its rectangle is empty.
        const QRect rectangle = rectangleOf(connection, *window);
        if (!types.contains(desktop) && !types.contains(panel) && !rectangle.isEmpty() &&
            isViewable(connection, *window))
            windows.append({*window, rectangle});
    }
    return windows;
}

quint64 ownerOf(quint64 handle)
{
    if (handle == 0 || !isX11())
        return 0;
    return listProperty(xcb_window_t(handle), "WM_TRANSIENT_FOR").value(0);
}

quint64 createHiddenWindow(const QString& className, const QString& title)
{
    if (!isX11())
        return 0;
    auto* const window = new HiddenWindow;
    window->setTitle(title);
    window->create();
    const auto handle = xcb_window_t(window->winId());
    // The property contains the program's name and the name of the window class. Each ends with a zero.
    const QByteArray name = className.toUtf8() + '\0';
    const QByteArray names = name + name;
    xcb_change_property(xConnection(), XCB_PROP_MODE_REPLACE, handle, XCB_ATOM_WM_CLASS, XCB_ATOM_STRING, 8,
                        uint32_t(names.size()), names.constData());
    xcb_flush(xConnection());
    return handle;
}

void destroyHiddenWindow(quint64 handle)
{
    for (QWindow* window : QGuiApplication::allWindows()) {
        if (dynamic_cast<HiddenWindow*>(window) && window->winId() == handle)
            delete window;
    }
}

bool isWindowVisible(quint64 handle, quint64 owner, qint64 processId)
{
    if (handle == 0 || !isX11())
        return false;
    const auto window = xcb_window_t(handle);
    return (owner == 0 || ownerOf(handle) == owner) &&
           listProperty(window, "_NET_WM_PID").value(0) == processId && isViewable(xConnection(), window);
}

} // namespace platform
