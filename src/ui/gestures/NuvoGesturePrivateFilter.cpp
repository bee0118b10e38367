/*
 * Offers a gesture to the registered filters in order and stops at the first that accepts it. A
 * pan that no filter takes moves scroll bars or becomes a wheel event; taps, holds and drags
 * become mouse events, but only under SynthesizeMouse. Type bits and counters carry state from one
 * gesture event to the next, so a gesture has to begin with Started and close with an event for
 * which isOver() holds, or the state stays behind. Sent events can delete the widget, which is why
 * m_widget is checked again between them.
 */
#include "ui/gestures/NuvoGesturePrivateFilter.h"

#include "ui/gestures/INuvoGestureFilter.h"
#include "ui/gestures/KxGesture.h"
#include "ui/gestures/KxGestureSink.h"
#include "ui/gestures/NuvoGestureSupportStaticPrivate.h"

#include <QAbstractScrollArea>
#include <QApplication>
#include <QContextMenuEvent>
#include <QScrollBar>
#include <QWheelEvent>

#include <utility>

using namespace NuvoGestureSupport;

namespace {

// Limits how many Updated events of one drag become mouse moves. The first two are sent; from the
// third on, drag() returns false until the end of the drag resets the count.
constexpr int MostDragMoves = 2;

} // namespace

NuvoGesturePrivateFilter::NuvoGesturePrivateFilter(QWidget* widget,
                                                   std::weak_ptr<NuvoGestureSupportPrivate> support)
    : m_widget(widget)
    , m_support(std::move(support))
{}

NuvoGesturePrivateFilter::~NuvoGesturePrivateFilter() = default;

void NuvoGesturePrivateFilter::add(const std::shared_ptr<INuvoGestureFilter>& filter)
{
    // Compares pointers, so a filter that is added twice keeps its first place and is called once
    // per gesture.
    if (std::find(m_filters.begin(), m_filters.end(), filter) == m_filters.end())
        m_filters.push_back(filter);
}

void NuvoGesturePrivateFilter::remove(const std::shared_ptr<INuvoGestureFilter>& filter)
{
    m_filters.erase(std::remove(m_filters.begin(), m_filters.end(), filter), m_filters.end());
}

// Once the support is gone, an attribute counts as off, even one that is on by default.
bool NuvoGesturePrivateFilter::testAttribute(int attribute) const
{
    const auto support = m_support.lock();
    return support && support->testAttribute(attribute);
}

// The system still sends mouse events for a touch that has become a pan.
void NuvoGesturePrivateFilter::decideOnSystemMouse(const KxGesture* gesture)
{
    QWidget* const widget = gesture->captureWidget();
    if (!widget)
        return;
    // onUnifiedGesture() has already updated the bits, so the event that ends a pan no longer
    // counts as panning here. Its type still restarts the timer below, which keeps mouse events
    // ignored for one double-click interval after the pan.
    const bool isPanning = m_activeTypes & KxGesture::Pan;
    if (isPanning || gesture->type() == KxGesture::Pan)
        m_sinceLastPan.start();
    const bool isAfterPan =
        m_sinceLastPan.isValid() && !m_sinceLastPan.hasExpired(QApplication::doubleClickInterval());
    const bool ignores = testAttribute(IgnoreSystemMouse) ||
                         (testAttribute(IgnoreMouseWhilePanning) && (isPanning || isAfterPan));
    // The widget may be the viewport of a scroll area. The area then gets the same setting,
    // because mouse events can reach it as well.
    if (auto* const area = qobject_cast<QAbstractScrollArea*>(widget->parentWidget()))
        KxGestureSink::setIgnoreSystemSynthesizedMouseEvent(area, ignores);
    KxGestureSink::setIgnoreSystemSynthesizedMouseEvent(widget, ignores);
}

bool NuvoGesturePrivateFilter::onUnifiedGesture(KxGesture* gesture, bool& continueScroll)
{
    if (!gesture)
        return false;
    // Several gestures can be active at once, so they share one bit mask. Updates leave it as it
    // is.
    if (gesture->state() == KxGesture::Started)
        m_activeTypes |= gesture->type();
    else if (gesture->isOver())
        m_activeTypes &= ~gesture->type();
    decideOnSystemMouse(gesture);
    // Set before the filters run, so the caller has the value even if a filter accepts the
    // gesture. With a null gesture it stays untouched.
    continueScroll = !testAttribute(NoAutoScroll);

    // Kept alive, because any filter or mouse event may delete the widget and with it this filter.
    const auto support = m_support.lock();
    const Filters filters = m_filters;
    // Walks the copy, because a filter may call add() or remove() and so change m_filters during
    // the loop.
    for (const auto& filter : filters) {
        if (filter->onUnifiedGesture(gesture))
            return true;
    }
    if (!m_widget)
        return false;
    // Pans don't depend on SynthesizeMouse, so they come before that test.
    if (gesture->type() == KxGesture::Pan)
        return scrollByPan(static_cast<const KxPanGesture*>(gesture));
    if (!testAttribute(SynthesizeMouse))
        return false;
    switch (gesture->type()) {
    case KxGesture::Tap:
        return clickByTap(gesture);
    case KxGesture::TapAndHold:
        return openMenuByHold(static_cast<KxTapAndHoldGesture*>(gesture));
    case KxGesture::Drag:
        return drag(gesture);
    default:
        return false;
    }
}

// Ends the left press that clickByTap() or drag() sent at Started. With a tap count of 2, the
// widget sees press, release, double click, release, the order Qt uses for a real double click.
// With a count of 0 or 1 it gets a single release.
bool NuvoGesturePrivateFilter::releaseAfterTaps(KxGesture* gesture)
{
    const auto send = [gesture](QEvent::Type type, Qt::MouseButtons held) {
        return sendSynthesizedMouseEvent(gesture, type, nullptr, Qt::LeftButton, held, Qt::NoModifier);
    };
    bool isAccepted = false;
    if (m_tapCount > 1) {
        isAccepted |= send(QEvent::MouseButtonRelease, Qt::NoButton);
        isAccepted |= m_widget && send(QEvent::MouseButtonDblClick, Qt::LeftButton);
    }
    // The send comes first in the condition, because an earlier accepted event would otherwise
    // skip the final release and leave the button pressed.
    return (m_widget && send(QEvent::MouseButtonRelease, Qt::NoButton)) || isAccepted;
}

bool NuvoGesturePrivateFilter::clickByTap(KxGesture* gesture)
{
    if (gesture->isOver()) {
        const bool isAccepted = releaseAfterTaps(gesture);
        m_tapCount = 0;
        return isAccepted;
    }
    // Started makes the count 1, and a further event before the end makes it 2. That later event
    // sends nothing itself; its click follows from releaseAfterTaps() when the gesture ends.
    ++m_tapCount;
    if (gesture->state() != KxGesture::Started)
        return false;
    bool isAccepted = false;
    // With mouse tracking, a widget expects the pointer to arrive before a button goes down, so a
    // move without buttons comes first.
    if (gesture->captureWidget()->hasMouseTracking())
        isAccepted = sendSynthesizedMouseEvent(gesture, QEvent::MouseMove, nullptr, Qt::NoButton,
                                               Qt::NoButton, Qt::NoModifier);
    return (m_widget && sendSynthesizedMouseEvent(gesture, QEvent::MouseButtonPress, nullptr, Qt::LeftButton,
                                                  Qt::LeftButton, Qt::NoModifier)) ||
           isAccepted;
}

// Presses the right button at Started and releases it at the end. The menu opens after the
// release, and only for a finished hold: a canceled one still gets its release, so that the button
// doesn't stay down.
bool NuvoGesturePrivateFilter::openMenuByHold(KxTapAndHoldGesture* gesture)
{
    const auto send = [gesture](QEvent::Type type, Qt::MouseButton button, Qt::MouseButtons held) {
        return sendSynthesizedMouseEvent(gesture, type, nullptr, button, held, Qt::NoModifier);
    };
    if (gesture->state() == KxGesture::Started) {
        const bool isAccepted = gesture->captureWidget()->hasMouseTracking() &&
                                send(QEvent::MouseMove, Qt::NoButton, Qt::NoButton);
        return (m_widget && send(QEvent::MouseButtonPress, Qt::RightButton, Qt::RightButton)) || isAccepted;
    }
    if (!gesture->isOver())
        return false;
    bool isAccepted = send(QEvent::MouseButtonRelease, Qt::RightButton, Qt::NoButton);
    if (gesture->state() != KxGesture::Finished || !m_widget || !testAttribute(ContextMenuOnHold))
        return isAccepted;
    const QPoint position = gesture->position().toPoint();
    // A custom menu is requested by signal, and the default policy sends an event to the capture
    // widget. Under the other policies no menu is opened here.
    if (m_widget->contextMenuPolicy() == Qt::CustomContextMenu) {
        Q_EMIT m_widget->customContextMenuRequested(position);
    } else if (m_widget->contextMenuPolicy() == Qt::DefaultContextMenu) {
        QWidget* const receiver = gesture->captureWidget();
        QContextMenuEvent event(QContextMenuEvent::Mouse, position, receiver->mapToGlobal(position));
        isAccepted |= QCoreApplication::sendEvent(receiver, &event) && event.isAccepted();
    }
    return isAccepted;
}

bool NuvoGesturePrivateFilter::drag(KxGesture* gesture)
{
    switch (gesture->state()) {
    case KxGesture::Started:
        return sendSynthesizedMouseEvent(gesture, QEvent::MouseButtonPress, nullptr, Qt::LeftButton,
                                         Qt::LeftButton, Qt::NoModifier);
    case KxGesture::Updated:
        if (m_dragMoves >= MostDragMoves)
            return false;
        ++m_dragMoves;
        return sendSynthesizedMouseEvent(gesture, QEvent::MouseMove, nullptr, Qt::LeftButton, Qt::LeftButton,
                                         Qt::NoModifier);
    case KxGesture::Finished:
    case KxGesture::Canceled:
        // Reset at the end of the drag rather than at Started, so a canceled drag doesn't use up
        // the moves of the next one.
        m_dragMoves = 0;
        return releaseAfterTaps(gesture);
    default:
        return false;
    }
}

// Accepts the area itself or its direct child, such as the viewport. Pixels are subtracted so that
// the content follows the finger: with a vertical value of 100 and pixels.y() of -40, the new
// value is 140. The scroll bar limits the value to its range, and the result is true even if
// nothing moved, so no wheel event follows at the end of the content.
bool NuvoGesturePrivateFilter::scrollAreaByPan(const QWidget* widget, const QPoint& pixels) const
{
    auto* area = qobject_cast<const QAbstractScrollArea*>(widget);
    if (!area && widget)
        area = qobject_cast<const QAbstractScrollArea*>(widget->parentWidget());
    if (!area)
        return false;
    QScrollBar* const horizontal = area->horizontalScrollBar();
    QScrollBar* const vertical = area->verticalScrollBar();
    // From right to left, the scroll bar's values go the other way.
    if (horizontal)
        horizontal->setValue(horizontal->value() - (area->isRightToLeft() ? -pixels.x() : pixels.x()));
    if (vertical)
        vertical->setValue(vertical->value() - pixels.y());
    return horizontal || vertical;
}

bool NuvoGesturePrivateFilter::scrollByPan(const KxPanGesture* gesture) const
{
    QPoint turned = gesture->pixels();
    // A pan locked to one axis loses its movement on the other: (5, -40) becomes (0, -40) under a
    // vertical lock.
    if (testAttribute(KeepPanOnAxis)) {
        if (gesture->isLockVert())
            turned.setX(0);
        else if (gesture->isLockHori())
            turned.setY(0);
    }
    QWidget* const widget = gesture->captureWidget();
    // Without a scroll area, the pan becomes a wheel event even if PanTurnsWheel is off.
    if (!testAttribute(PanTurnsWheel) && scrollAreaByPan(widget, turned))
        return true;
    if (!widget || turned.isNull())
        return false;
    // The wheel event carries one axis, the one with the larger movement: (30, -80) gives (0,
    // -80). Equal amounts count as vertical. The pixels go into the angle delta, and the pixel
    // delta stays empty.
    const bool isHorizontal = qAbs(turned.x()) > qAbs(turned.y());
    const QPoint position = gesture->originPosition().toPoint();
    QWheelEvent event(position, widget->mapToGlobal(position), QPoint(),
                      isHorizontal ? QPoint(turned.x(), 0) : QPoint(0, turned.y()), Qt::NoButton,
                      Qt::NoModifier, Qt::NoScrollPhase, false, Qt::MouseEventSynthesizedByApplication);
    return QCoreApplication::sendEvent(widget, &event) && event.isAccepted();
}
