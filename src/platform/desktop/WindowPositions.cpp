#include "platform/desktop/WindowPositions.h"

#include "platform/PerApplication.h"
#include "platform/desktop/X11.h"

#include <QAbstractNativeEventFilter>
#include <QCoreApplication>
#include <QHash>
#include <QPointer>
#include <QWindow>

#include <qpa/qplatformwindow.h>
#include <qpa/qwindowsysteminterface.h>

namespace platform {

namespace {

class PositionTracker : public WindowFrames, public QAbstractNativeEventFilter
{
public:
    explicit PositionTracker(QCoreApplication* application)
        : WindowFrames(application)
    {
        application->installNativeEventFilter(this);
    }

    void add(QWindow* window)
    {
        if (m_windows.contains(window))
            return;
        m_windows.removeAll(nullptr);
        m_windows.append(window);
        if (window->handle())
            findFrame(window);
    }

    bool nativeEventFilter(const QByteArray&, void* message, long*) override
    {
        constexpr uint8_t sentByClient = 0x80;
        const auto* event = static_cast<xcb_generic_event_t*>(message);
        if (event->response_type == XCB_REPARENT_NOTIFY) {
            const xcb_window_t handle = reinterpret_cast<const xcb_reparent_notify_event_t*>(event)->window;
            for (QWindow* window : qAsConst(m_windows)) {
                if (window && window->handle() && window->winId() == handle)
                    findFrame(window);
            }
        } else if ((event->response_type & ~sentByClient) == XCB_CONFIGURE_NOTIFY) {
            tell(m_frames.value(reinterpret_cast<const xcb_configure_notify_event_t*>(event)->window));
        } else if (event->response_type == XCB_MAP_NOTIFY || event->response_type == XCB_UNMAP_NOTIFY) {
            // Both events have the same members.
            const auto* const change = reinterpret_cast<const xcb_map_notify_event_t*>(event);
            if (QWindow* const window = m_frames.value(change->window))
                Q_EMIT frameShown(window, event->response_type == XCB_MAP_NOTIFY);
        }
        return false;
    }

    bool isFrameShown(QWindow* window) const override
    {
        const xcb_window_t frame = m_frames.key(window);
        xcb_connection_t* connection = xConnection();
        const auto attributes = taken(xcb_get_window_attributes_reply(
            connection, xcb_get_window_attributes(connection, frame), nullptr));
        return attributes && attributes->map_state != XCB_MAP_STATE_UNMAPPED;
    }

private:
    // Finds the outermost window that the window manager has put around this one. There can be several.
    void findFrame(QWindow* window)
    {
        xcb_connection_t* connection = xConnection();
        const auto handle = xcb_window_t(window->winId());
        xcb_window_t frame = handle;
        for (;;) {
            const auto tree =
                taken(xcb_query_tree_reply(connection, xcb_query_tree(connection, frame), nullptr));
            if (!tree || !tree->parent)
                return;
            if (tree->parent == tree->root)
                break;
            frame = tree->parent;
        }
        m_frames.remove(m_frames.key(window));
        if (frame == handle)
            return;
        m_frames.insert(frame, window);
        const uint32_t events = XCB_EVENT_MASK_STRUCTURE_NOTIFY;
        const auto cookie =
            xcb_change_window_attributes_checked(connection, frame, XCB_CW_EVENT_MASK, &events);
        // The request fails if the window was just closed.
        xcb_discard_reply(connection, cookie.sequence);
        tell(window);
    }

    // Reports the position to Qt like a message from the window manager.
    void tell(QWindow* window)
    {
        QPlatformWindow* const platformWindow = window ? window->handle() : nullptr;
        if (!platformWindow)
            return;
        xcb_connection_t* connection = xConnection();
        const auto cookie =
            xcb_translate_coordinates(connection, xcb_window_t(window->winId()), rootWindow(), 0, 0);
        const auto place = taken(xcb_translate_coordinates_reply(connection, cookie, nullptr));
        QRect geometry = platformWindow->geometry();
        if (!place || geometry.topLeft() == QPoint(place->dst_x, place->dst_y))
            return;
        geometry.moveTo(place->dst_x, place->dst_y);
        platformWindow->QPlatformWindow::setGeometry(geometry);
        QWindowSystemInterface::handleGeometryChange(window, geometry);
    }

    QVector<QPointer<QWindow>> m_windows;
    QHash<xcb_window_t, QPointer<QWindow>> m_frames;
};

} // namespace

WindowFrames* trackPosition(QWindow* window)
{
    if (!window || !isX11())
        return nullptr;
    auto* const tracker = perApplication<PositionTracker>();
    tracker->add(window);
    return tracker;
}

} // namespace platform

#include "moc_WindowPositions.cpp"
