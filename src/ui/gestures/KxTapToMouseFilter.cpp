/*
 * Translates touch gestures into mouse events for a widget. installOn() registers the filter with
 * the watched object and with the sink, and eventFilter() hands gesture events to that sink.
 * onUnifiedGesture() turns taps into left clicks and a finished long press into a right click, as
 * far as the process flags allow, and leaves the rest to onUnprocessedGesture(). simulateMouse()
 * chooses the receiver and sends or posts the events. eventFilter() also drops left-button events
 * of the system that repeat a tap.
 */
#include "ui/gestures/KxTapToMouseFilter.h"

#include "platform/PerApplication.h"
#include "ui/gestures/GestureThresholds.h"
#include "ui/gestures/KxGesturePerceptionStaticPrivate.h"
#include "ui/gestures/KxGestureSinkPrivate.h"
#include "ui/gestures/TouchPress.h"

#include <QContextMenuEvent>
#include <QCoreApplication>
#include <QMouseEvent>
#include <QTouchEvent>

#include <utility>

namespace {

// For a move, Qt reports NoButton as the button that caused the event, so the held buttons are
// tested instead.
bool isOfLeftButton(const QEvent* mouseEvent)
{
    const auto* const mouse = static_cast<const QMouseEvent*>(mouseEvent);
    return mouse->type() == QEvent::MouseMove ? mouse->buttons().testFlag(Qt::LeftButton)
                                              : mouse->button() == Qt::LeftButton;
}

} // namespace

// Sets no process flags, so every gesture goes to onUnprocessedGesture() and no mouse event is
// dropped. Unlike with the other constructor, the widget isn't the parent.
KxTapToMouseFilter::KxTapToMouseFilter(QWidget* widget, KxGestureSink* sink, Mode, QWidget* parent)
    : QObject(parent)
    , m_widget(widget)
    , m_sink(sink)
    , m_method(NotifyAtOnce)
{}

KxTapToMouseFilter::KxTapToMouseFilter(QWidget* widget, KxGestureSink* sink, MouseSimMethod method,
                                       ProcessFlags flags)
    : QObject(widget)
    , m_widget(widget)
    , m_sink(sink)
    , m_method(method)
    , m_processFlags(flags)
{}

KxTapToMouseFilter::~KxTapToMouseFilter()
{
    releaseSink();
}

// Widgets often have the sink as a member, which is deleted before their children.
KxGestureSink* KxTapToMouseFilter::sink() const
{
    // m_sinkLife watches the sink's private object and becomes null with it. It is also null
    // before installOn() and after releaseSink(), so m_sink is not used then.
    return m_sinkLife ? m_sink : nullptr;
}

void KxTapToMouseFilter::releaseSink()
{
    // Another filter may have replaced this one in the sink and must stay.
    if (sink() && sink()->filter() == this)
        sink()->setFilter(nullptr);
    m_sinkLife = nullptr;
}

// The sink must be alive here, because m_sink is used directly. If this returns early, m_sinkLife
// stays null and install(int) enables no gestures.
void KxTapToMouseFilter::installOn(QObject* watched)
{
    if (!KxGestureSink::isTouchEnabled() || !m_widget || !m_sink)
        return;
    m_sinkLife = m_sink->d.get();
    watched->installEventFilter(this);
    KxGestureSink::setIgnoreSystemSynthesizedMouseEvent(m_widget, true);
    m_sink->setFilter(this);
}

void KxTapToMouseFilter::install()
{
    installOn(m_widget);
}

void KxTapToMouseFilter::install(int gestureTypes)
{
    install();
    if (sink())
        sink()->enableGesture(gestureTypes);
}

bool KxTapToMouseFilter::isTouchMode()
{
    const auto* const perception = perApplication<KxGesturePerceptionStaticPrivate>();
    return perception && perception->mode() == KxGestureSink::Touch;
}

void KxTapToMouseFilter::setMiscFlag(MiscFlag flag, bool on)
{
    m_miscFlags = on ? m_miscFlags | flag : m_miscFlags & ~flag;
}

// A combination matches only if all its bits are set: with flags 5, testing 4 succeeds, but
// testing 6 fails because 5 & 6 is 4. Testing 0 asks whether no flag is set.
bool KxTapToMouseFilter::testMiscFlag(MiscFlag flag) const
{
    return flag == 0 ? m_miscFlags == 0 : (m_miscFlags & flag) == flag;
}

bool KxTapToMouseFilter::eventFilter(QObject* watched, QEvent* event)
{
    switch (event->type()) {
    case QEvent::TouchBegin:
    case QEvent::TouchUpdate:
        // installOn() can watch another object than the widget, even the whole application, so
        // touch and mouse events are compared with m_widget.
        if (watched == m_widget && testMiscFlag(MoveMouseWithTouch)) {
            const auto& points = static_cast<const QTouchEvent*>(event)->touchPoints();
            simulateMouse(points.first().pos().toPoint(), Qt::NoButton, QEvent::MouseMove);
        }
        return watched == m_widget && consumeTouchEvents();
    case QEvent::TouchEnd:
    case QEvent::TouchCancel:
        return watched == m_widget && consumeTouchEvents();
    case QEvent::Gesture:
        // Not limited to m_widget, which lets a filter on the application process the gestures of
        // other widgets. Returning false lets the event continue.
        if (sink())
            sink()->processTouchEvents(event);
        return false;
    case QEvent::MouseButtonPress:
    case QEvent::MouseButtonRelease:
    case QEvent::MouseButtonDblClick:
    case QEvent::MouseMove:
        // The tap has already clicked.
        return watched == m_widget && m_processFlags.testFlag(ProcessTap) && isOfLeftButton(event) &&
               KxGestureSink::ignoreSystemSynthesizedMouseEvent(watched) &&
               perApplication<TouchPress>()->repeatsGestures(m_widget, event);
    default:
        return false;
    }
}

bool KxTapToMouseFilter::onUnifiedGesture(KxGesture* gesture)
{
    bool continueScroll = false;
    return onUnifiedGesture(gesture, continueScroll);
}

bool KxTapToMouseFilter::onUnifiedGesture(KxGesture* gesture, bool& continueScroll)
{
    if (gesture->type() == KxGesture::Tap && m_processFlags.testFlag(ProcessTap)) {
        const auto* const tap = static_cast<const KxTapGesture*>(gesture);
        const QPoint position = tap->position().toPoint();
        // Updated by each tap event, even one that causes no click. The distance is therefore
        // measured from the previous event, not from the start of the sequence.
        const QPoint distance = position - std::exchange(m_lastTap, position);
        if (tap->state() == KxGesture::Started) {
            // A finger that stops moving content doesn't click.
            m_hasIgnoredTap = perApplication<TouchPress>()->isTakenBack();
            if (!m_hasIgnoredTap)
                simulateMouse(position, Qt::LeftButton, QEvent::MouseButtonPress);
        } else if (tap->state() == KxGesture::Updated && tap->multiple() == KxTapGesture::SecondTap) {
            // If the first tap was ignored, the widget has seen no click yet, so the second tap
            // must be a single click and not a double-click.
            const bool isFirstClick = std::exchange(m_hasIgnoredTap, false);
            simulateMouse(position, Qt::LeftButton,
                          isFirstClick ? QEvent::MouseButtonPress : QEvent::MouseButtonDblClick);
        } else if (tap->state() == KxGesture::Updated && tap->multiple() == KxTapGesture::ThirdTap &&
                   distance.manhattanLength() > gestureTouchTriggerDistance()) {
            // The user quickly taps several items, not one item three times.
            simulateMouse(position, Qt::LeftButton, QEvent::MouseButtonPress);
        }
        // Taps that cause no mouse event count as handled too and don't reach
        // onUnprocessedGesture().
        return true;
    }
    // Other states of a long press go on to onUnprocessedGesture().
    if (gesture->type() == KxGesture::TapAndHold && m_processFlags.testFlag(ProcessTapAndHold) &&
        gesture->state() == KxGesture::Finished) {
        const QPointF position = static_cast<const KxTapAndHoldGesture*>(gesture)->position();
        return simulateMouse(position.toPoint(), Qt::RightButton, QEvent::MouseButtonPress);
    }
    return onUnprocessedGesture(gesture, continueScroll);
}

bool KxTapToMouseFilter::onUnprocessedGesture(KxGesture* gesture, bool& continueScroll)
{
    // The default for subclasses that override just the overload without this parameter. To change
    // it, override this one.
    continueScroll = true;
    return onUnprocessedGesture(gesture);
}

bool KxTapToMouseFilter::onUnprocessedGesture(KxGesture*)
{
    return false;
}

// Sends a whole click, press and release, or a single move. Returns true even if nothing is sent,
// so the gesture counts as handled.
bool KxTapToMouseFilter::simulateMouse(const QPoint& position, Qt::MouseButton button, QEvent::Type type)
{
    QWidget* const child = m_widget ? m_widget->childAt(position) : nullptr;
    if (!m_widget || (child && testMiscFlag(LeaveChildrenAlone)))
        return true;
    // With NotifyAtOnce, a handler can delete the receiver between two events. The QPointer then
    // becomes null and deliver() skips the rest.
    const QPointer<QWidget> receiver = child && testMiscFlag(DeliverToChildren) ? child : m_widget.data();
    const QPoint screenPosition = m_widget->mapToGlobal(position);
    // The position is relative to m_widget, but the receiver can be a child. With a child at (30,
    // 20), a tap at (50, 45) arrives there as (20, 25).
    const QPoint local = receiver->mapFromGlobal(screenPosition);
    const QPoint windowPosition = receiver->window()->mapFromGlobal(screenPosition);
    const auto deliver = [&](QEvent::Type mouseType, Qt::MouseButton changed, Qt::MouseButtons held) {
        if (!receiver)
            return;
        auto event =
            std::make_unique<QMouseEvent>(mouseType, local, windowPosition, screenPosition, changed, held,
                                          Qt::NoModifier, Qt::MouseEventSynthesizedByApplication);
        // postEvent() takes ownership of the event. notify() doesn't, so there the event is
        // deleted when deliver() returns.
        if (m_method == PostEvents)
            QCoreApplication::postEvent(receiver, event.release());
        else
            QCoreApplication::instance()->notify(receiver, event.get());
    };
    // A receiver that tracks the mouse learns the new position before the press, as if the pointer
    // had moved there.
    if (receiver->hasMouseTracking() || type == QEvent::MouseMove)
        deliver(QEvent::MouseMove, Qt::NoButton, Qt::NoButton);
    if (type == QEvent::MouseMove)
        return true;
    deliver(type, button, button);
    deliver(QEvent::MouseButtonRelease, button, Qt::NoButton);
    // The posted click is still in the queue, so no handler has run yet and the receiver still
    // exists. The menu event follows the release.
    if (m_method == PostEvents && button == Qt::RightButton)
        QCoreApplication::postEvent(receiver,
                                    new QContextMenuEvent(QContextMenuEvent::Other, local, screenPosition));
    return true;
}

#include "moc_KxTapToMouseFilter.cpp"
