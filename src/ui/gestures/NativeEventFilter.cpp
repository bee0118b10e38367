/*
 * Detects long presses of a finger or pen from the events that windows receive, and turns them
 * into right clicks. press() starts a timer, move() stops it if the contact strays, and the
 * timeout merely sets m_hasFired. release() does the work: it finds the widget, checks whether
 * anything forbids the click, and posts the mouse events. For a finger it first takes the ripple
 * from the recognizer, so that one long press doesn't have two effects.
 */
#include "ui/gestures/NativeEventFilter.h"

#include "platform/PerApplication.h"
#include "ui/gestures/KxTapAndHoldGestureRecognizer.h"
#include "ui/gestures/NuvoGestureSupportStaticPrivate.h"
#include "ui/gestures/TouchPress.h"

#include <QApplication>
#include <QContextMenuEvent>
#include <QMouseEvent>
#include <QTabletEvent>
#include <QTouchEvent>
#include <QWidget>
#include <QWindow>

#include <utility>

namespace {

// In milliseconds, as QTimer expects.
constexpr int LongPressTime = 500;
// Compared with the sum of both directions: a move by (8, 4) gives 12 and is tolerated, one by (8,
// 5) gives 13 and is not.
constexpr int MovementLimit = 12;

bool isFeedbackDisabled(const QObject* object)
{
    // A property that isn't set converts to false, so feedback is on by default.
    return object->property("isSystemLongPressFeedbackDisabled").toBool();
}

// Returns the widget of the window at the position, or null. QApplication::widgetAt() would find the ripple,
// which covers the widget, where the window system doesn't support masks.
QWidget* widgetIn(const QWindow* window, const QPoint& screenPosition)
{
    QWidget* const host = QWidget::find(window->winId());
    if (!host)
        return nullptr;
    QWidget* const child = host->childAt(host->mapFromGlobal(screenPosition));
    return child ? child : host;
}

// Returns whether the widget shows text that the user can select, such as a text field.
bool isSelectableText(const QWidget* widget)
{
    return widget->cursor().shape() == Qt::IBeamCursor;
}

// Posts the events instead of sending them, so their handlers run after release() has returned.
void postRightClick(QWidget* widget, const QPoint& screenPosition)
{
    const QPoint position = widget->mapFromGlobal(screenPosition);
    const QPoint windowPosition = widget->window()->mapFromGlobal(screenPosition);
    for (const QEvent::Type type : {QEvent::MouseButtonPress, QEvent::MouseButtonRelease}) {
        const Qt::MouseButtons held = type == QEvent::MouseButtonPress ? Qt::RightButton : Qt::NoButton;
        QCoreApplication::postEvent(widget, new QMouseEvent(type, position, windowPosition, screenPosition,
                                                            Qt::RightButton, held, Qt::NoModifier,
                                                            Qt::MouseEventSynthesizedBySystem));
    }
    QCoreApplication::postEvent(widget,
                                new QContextMenuEvent(QContextMenuEvent::Mouse, position, screenPosition));
}

} // namespace

// The recognizer creates this object in its own constructor, so the reference is just stored here.
// The application object must already exist.
NativeEventFilter::NativeEventFilter(KxTapAndHoldGestureRecognizer& recognizer)
    : m_recognizer(recognizer)
{
    m_timer.setSingleShot(true);
    m_timer.setInterval(LongPressTime);
    connect(&m_timer, &QTimer::timeout, this, [this] { m_hasFired = true; });
    QCoreApplication::instance()->installEventFilter(this);
}

bool NativeEventFilter::eventFilter(QObject* watched, QEvent* event)
{
    const QEvent::Type type = event->type();
    const bool isPen =
        type == QEvent::TabletPress || type == QEvent::TabletMove || type == QEvent::TabletRelease;
    const bool isFinger =
        type == QEvent::TouchBegin || type == QEvent::TouchUpdate || type == QEvent::TouchEnd;
    // Handled before the window check, so a cancellation seen at any object ends the press.
    if (type == QEvent::TouchCancel) {
        m_timer.stop();
        m_hasFired = false;
    }
    // Qt passes the same touch on from the window to its widgets. Looking at windows alone keeps
    // it from being counted twice.
    if (!watched->isWindowType() || (!isPen && !isFinger))
        return false;
    const QPoint position =
        isPen ? static_cast<const QTabletEvent*>(event)->globalPos()
              : static_cast<const QTouchEvent*>(event)->touchPoints().first().screenPos().toPoint();
    if (type == QEvent::TouchBegin || type == QEvent::TabletPress)
        press(position);
    else if (type == QEvent::TouchUpdate || type == QEvent::TabletMove)
        move(position);
    else
        release(static_cast<const QWindow*>(watched), isPen);
    return false;
}

void NativeEventFilter::press(const QPoint& screenPosition)
{
    m_downPosition = m_lastPosition = screenPosition;
    m_hasFired = false;
    m_timer.start();
}

void NativeEventFilter::move(const QPoint& screenPosition)
{
    // The timer isn't started again if the contact returns to where it began.
    if ((screenPosition - m_downPosition).manhattanLength() > MovementLimit)
        m_timer.stop();
    m_lastPosition = screenPosition;
}

void NativeEventFilter::release(const QWindow* window, bool isPen)
{
    m_timer.stop();
    // The distance is checked again, because stopping the timer has no effect once it has fired.
    // After a press at (100, 100), a last position of (110, 105) gives 15 and no click.
    if (!std::exchange(m_hasFired, false) ||
        (m_lastPosition - m_downPosition).manhattanLength() > MovementLimit)
        return;
    QWidget* const widget = widgetIn(window, m_lastPosition);
    if (!widget || isFeedbackDisabled(widget) || isFeedbackDisabled(widget->window()))
        return;
    const auto* const support = perApplication<NuvoGestureSupportStaticPrivate>();
    if (support->isPressAndHoldBlocked(m_lastPosition))
        return;
    // The checks above must come first: giveUpRipple() hides the ripple and cancels the gesture,
    // which can't be undone. It returns false if the ripple isn't visible, and then a finger
    // causes no right click here.
    auto* const touch = perApplication<TouchPress>();
    // In a popup, the pen has clicked. This chooses an item, but changes no text.
    const bool hasChosen = isPen && QApplication::activePopupWidget() && !isSelectableText(widget);
    // A widget that handles the pen itself gets no mouse events from it.
    if (hasChosen || !(isPen ? touch->isPressed() : m_recognizer.giveUpRipple()))
        return;
    touch->takeBack();
    postRightClick(widget, m_lastPosition);
}
