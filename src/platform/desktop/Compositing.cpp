/*
 * Tracks whether translucent windows work, which depends on a running compositing manager under
 * X11 and is taken as given elsewhere. Under X11, a native event filter notices XFixes events and
 * queues a call of check(). That compares the new state with m_active and emits changed() only if
 * they differ.
 */
#include "platform/desktop/Compositing.h"

#include "platform/desktop/X11.h"

#include <QAbstractNativeEventFilter>
#include <QCoreApplication>

namespace platform {

namespace {

// Extensions get their event codes from the X server at run time. Returns 0 if the extension is
// missing.
uint8_t firstEventOf(const QByteArray& extension)
{
    xcb_connection_t* connection = xConnection();
    const auto cookie = xcb_query_extension(connection, uint16_t(extension.size()), extension.constData());
    const auto reply = taken(xcb_query_extension_reply(connection, cookie, nullptr));
    return reply && reply->present ? reply->first_event : 0;
}

// Reports changes of a selection, which the compositing manager owns while it runs.
class SelectionEvents : public QAbstractNativeEventFilter
{
public:
    explicit SelectionEvents(std::function<void()> selectionChanged)
        : m_selectionChanged(std::move(selectionChanged))
        , m_eventType(firstEventOf("XFIXES"))
    {
        // Code 0 marks X errors, so without the extension the filter must not be installed: it
        // would take errors for events.
        if (m_eventType)
            QCoreApplication::instance()->installNativeEventFilter(this);
    }

    bool nativeEventFilter(const QByteArray&, void* message, long*) override
    {
        // The X server sets this bit in events that clients send. If the first event is 87, both
        // 87 and 215 match.
        constexpr uint8_t sentByClient = 0x80;
        const auto* event = static_cast<xcb_generic_event_t*>(message);
        if ((event->response_type & ~sentByClient) == m_eventType)
            m_selectionChanged();
        // False lets Qt handle the event, too.
        return false;
    }

private:
    const std::function<void()> m_selectionChanged;
    const uint8_t m_eventType;
};

} // namespace

Compositing::Compositing(QObject* parent)
    : QObject(parent)
    , m_active(isActive())
{
    // Qt processes the event after its event filters.
    const auto checkLater = [this] {
        QMetaObject::invokeMethod(this, &Compositing::check, Qt::QueuedConnection);
    };
    if (isX11())
        m_events = std::make_unique<SelectionEvents>(checkLater);
}

// Defined here because the header only declares the filter's class, and unique_ptr needs the whole
// class to delete it.
Compositing::~Compositing() = default;

Compositing* Compositing::watcher()
{
    return perApplication<Compositing>();
}

bool Compositing::isActive()
{
    return !isX11() || isCompositorRunning();
}

void Compositing::check()
{
    const bool active = isActive();
    // Stores the new state and compares the old one, so several queued checks emit one signal per
    // change.
    if (active != std::exchange(m_active, active))
        Q_EMIT changed(active);
}

} // namespace platform

#include "moc_Compositing.cpp"
