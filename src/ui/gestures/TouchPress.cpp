/*
 * Follows touches and the mouse events made from them with an event filter on the application. A
 * touch or pen press at a window starts a new number and clears the state of the last one; a
 * synthesized press then records its window until the release. takeBack() uses that window to end
 * the press far away, after which the filter drops the synthesized events that follow.
 */
#include "ui/gestures/TouchPress.h"

#include <QApplication>
#include <QMouseEvent>

#include <utility>

namespace {

// A position outside all widgets and screens.
constexpr QPoint FarAway(-1000000, -1000000);

// Returns whether Qt or the system created the event from a finger or pen.
bool isSynthesized(const QEvent* mouseEvent)
{
    // The cast requires a mouse event, so callers check the type first. Events of a real mouse or
    // from the application itself give false.
    const Qt::MouseEventSource source = static_cast<const QMouseEvent*>(mouseEvent)->source();
    return source == Qt::MouseEventSynthesizedByQt || source == Qt::MouseEventSynthesizedBySystem;
}

} // namespace

TouchPress::TouchPress(QObject* application)
    : QObject(application)
{
    application->installEventFilter(this);
}

void TouchPress::takeBack()
{
    if (QApplication::activePopupWidget())
        return;
    // Cleared before the release is sent, so a nested call can't send a second one.
    if (QWindow* const window = std::exchange(m_pressedWindow, nullptr)) {
        const QPoint local = window->mapFromGlobal(FarAway);
        QMouseEvent release(QEvent::MouseButtonRelease, local, local, FarAway, Qt::LeftButton, Qt::NoButton,
                            Qt::NoModifier, Qt::MouseEventSynthesizedByQt);
        QCoreApplication::sendEvent(window, &release);
    }
    // Set after sending, because the release passes through eventFilter() too and would be dropped
    // there if this were already true.
    m_isTakenBack = true;
}

bool TouchPress::isOfTouch(const QEvent* mouseEvent) const
{
    return !m_isPen && isSynthesized(mouseEvent);
}

bool TouchPress::repeatsGestures(const QWidget* widget, const QEvent* mouseEvent) const
{
    // A popup window itself counts as getting gestures, but a child inside it doesn't.
    return isOfTouch(mouseEvent) && (widget->isWindow() || widget->window()->windowType() != Qt::Popup);
}

bool TouchPress::eventFilter(QObject* watched, QEvent* event)
{
    switch (event->type()) {
    case QEvent::TouchBegin:
    case QEvent::TabletPress:
        // The same touch is delivered to the window and then to widgets. Counting it at the window
        // raises the number once per touch.
        if (watched->isWindowType()) {
            ++m_touchNumber;
            m_isTakenBack = false;
            m_isPen = event->type() == QEvent::TabletPress;
        }
        return false;
    case QEvent::MouseButtonPress:
    case QEvent::MouseButtonRelease:
    case QEvent::MouseButtonDblClick:
    case QEvent::MouseMove:
        if (!watched->isWindowType() || !isSynthesized(event))
            return false;
        if (m_isTakenBack) {
            // A pen continues to move the mouse after it has been lifted.
            m_isTakenBack = !m_isPen || event->type() != QEvent::MouseButtonRelease;
            return true;
        }
        if (event->type() == QEvent::MouseButtonRelease)
            m_pressedWindow = nullptr;
        else if (event->type() != QEvent::MouseMove)
            m_pressedWindow = static_cast<QWindow*>(watched);
        return false;
    default:
        return false;
    }
}
