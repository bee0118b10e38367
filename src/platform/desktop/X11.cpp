#include "platform/desktop/X11.h"

#include <QGuiApplication>
#include <qpa/qplatformnativeinterface.h>

#include <algorithm>

namespace platform {

bool isX11()
{
    return QGuiApplication::platformName() == "xcb";
}

xcb_connection_t* xConnection()
{
    void* connection = QGuiApplication::platformNativeInterface()->nativeResourceForIntegration("connection");
    return static_cast<xcb_connection_t*>(connection);
}

_XDisplay* xDisplay()
{
    void* display = QGuiApplication::platformNativeInterface()->nativeResourceForIntegration("display");
    return static_cast<_XDisplay*>(display);
}

bool isCompositorRunning()
{
    return QGuiApplication::platformNativeInterface()->nativeResourceForScreen(
        "compositingEnabled", QGuiApplication::primaryScreen());
}

xcb_atom_t atom(const QByteArray& name)
{
    xcb_connection_t* connection = xConnection();
    const auto cookie = xcb_intern_atom(connection, false, uint16_t(name.size()), name.constData());
    const auto reply = taken(xcb_intern_atom_reply(connection, cookie, nullptr));
    return reply ? reply->atom : xcb_atom_t(XCB_ATOM_NONE);
}

xcb_window_t rootWindow()
{
    return xcb_window_t(
        reinterpret_cast<quintptr>(QGuiApplication::platformNativeInterface()->nativeResourceForScreen(
            "rootwindow", QGuiApplication::primaryScreen())));
}

QVector<uint32_t> listProperty(xcb_window_t window, const QByteArray& property)
{
    constexpr uint32_t longestList = 4096;
    xcb_connection_t* connection = xConnection();
    const auto cookie =
        xcb_get_property(connection, false, window, atom(property), XCB_ATOM_ANY, 0, longestList);
    const auto reply = taken(xcb_get_property_reply(connection, cookie, nullptr));
    QVector<uint32_t> values;
    if (reply && reply->format == 32) {
        const auto* data = static_cast<const uint32_t*>(xcb_get_property_value(reply.get()));
        std::copy_n(data, xcb_get_property_value_length(reply.get()) / 4, std::back_inserter(values));
    }
    return values;
}

} // namespace platform
