/*
 * Watches the application's events to tell touch from mouse input, and informs the registered
 * sinks when the mode changes. Touches start a hold time during which mouse events still count as
 * touch. The filter only observes and never stops an event. Sinks are held as plain pointers, so
 * they have to be removed before they are destroyed.
 */
#include "ui/gestures/KxGesturePerceptionStaticPrivate.h"

#include "core/DeviceInformation.h"
#include "ui/gestures/KxGestureSinkPrivate.h"

#include <QCoreApplication>

namespace {

constexpr int TouchHoldTime = 500;

} // namespace

KxGesturePerceptionStaticPrivate::KxGesturePerceptionStaticPrivate(QObject* application)
    : QObject(application)
{
    if (corvane::isTouchSupportEnabled())
        application->installEventFilter(this);
    connect(QCoreApplication::instance(), &QCoreApplication::aboutToQuit, this,
            &KxGesturePerceptionStaticPrivate::quit);
}

void KxGesturePerceptionStaticPrivate::quit()
{
    // Stays set, so that a later update() can't register a sink again.
    m_isQuitting = true;
    m_sinks.clear();
    parent()->removeEventFilter(this);
}

void KxGesturePerceptionStaticPrivate::update(KxGestureSinkPrivate* sink)
{
    const bool isMember = std::find(m_sinks.begin(), m_sinks.end(), sink) != m_sinks.end();
    // A sink is listed only while it ignores hovering or has a notifier, so this has to be called
    // after either changes.
    if (!sink->ignoresHover && !sink->notifier)
        remove(sink);
    else if (!isMember && !m_isQuitting)
        m_sinks.push_back(sink);
}

void KxGesturePerceptionStaticPrivate::remove(KxGestureSinkPrivate* sink)
{
    m_sinks.erase(std::remove(m_sinks.begin(), m_sinks.end(), sink), m_sinks.end());
}

bool KxGesturePerceptionStaticPrivate::eventFilter(QObject* watched, QEvent* event)
{
    KxGestureSink::InputMode mode = KxGestureSink::Touch;
    switch (event->type()) {
    case QEvent::MouseButtonPress:
    case QEvent::MouseButtonRelease:
    case QEvent::MouseButtonDblClick:
    case QEvent::MouseMove:
    case QEvent::Enter:
    case QEvent::Leave:
    case QEvent::HoverEnter:
    case QEvent::HoverLeave:
    case QEvent::HoverMove:
        // If the last touch was 300 ms ago, the mode stays Touch; after 600 ms, the same event
        // means Mouse.
        if (m_touchHold.hasExpired())
            mode = KxGestureSink::Mouse;
        break;
    case QEvent::TouchBegin:
    case QEvent::TouchUpdate:
    case QEvent::TouchEnd:
    case QEvent::TouchCancel:
    case QEvent::NativeGesture:
    case QEvent::Gesture:
    case QEvent::GestureOverride:
        m_touchHold.setRemainingTime(TouchHoldTime);
        break;
    default:
        // Other events say nothing about the input, so they neither change the mode nor extend the
        // hold time.
        return false;
    }
    if (mode != m_mode && watched->isWidgetType())
        onInputModeChanged(std::exchange(m_mode, mode), mode);
    return false;
}

void KxGesturePerceptionStaticPrivate::onInputModeChanged(KxGestureSink::InputMode oldMode,
                                                          KxGestureSink::InputMode newMode)
{
    // Copied, because a notifier may remove sinks, including its own.
    const std::vector<KxGestureSinkPrivate*> sinks = m_sinks;
    for (KxGestureSinkPrivate* const sink : sinks) {
        // Compares only the pointer, because a sink that an earlier notifier removed may no longer
        // exist.
        if (std::find(m_sinks.begin(), m_sinks.end(), sink) == m_sinks.end())
            continue;
        if (sink->ignoresHover)
            sink->updateHoverState(m_mode == KxGestureSink::Touch);
        // The copy keeps the function alive if the notifier replaces itself or destroys its sink.
        // The sink isn't used after the call.
        if (const auto notifier = sink->notifier)
            notifier(oldMode, newMode);
    }
}
