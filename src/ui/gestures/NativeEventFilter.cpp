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

#include <utility>

namespace {

constexpr int LongPressTime = 500;
constexpr int MovementLimit = 12;

bool isFeedbackDisabled(const QObject* object)
{
    return object->property("isSystemLongPressFeedbackDisabled").toBool();
}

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
    switch (event->type()) {
    case QEvent::TouchBegin:
    case QEvent::TouchUpdate:
    case QEvent::TouchEnd: {
        if (!watched->isWindowType())
            return false;
        const auto& points = static_cast<const QTouchEvent*>(event)->touchPoints();
        const QPoint position = points.first().screenPos().toPoint();
        if (event->type() == QEvent::TouchBegin)
            press(position);
        else if (event->type() == QEvent::TouchUpdate)
            move(position);
        else
            release();
        return false;
    }
    case QEvent::TabletPress:
    case QEvent::TabletMove:
    case QEvent::TabletRelease: {
        if (!watched->isWindowType())
            return false;
        const QPoint position = static_cast<const QTabletEvent*>(event)->globalPos();
        if (event->type() == QEvent::TabletPress)
            press(position);
        else if (event->type() == QEvent::TabletMove)
            move(position);
        else
            release();
        return false;
    }
    case QEvent::TouchCancel:
        m_timer.stop();
        m_hasFired = false;
        return false;
    default:
        return false;
    }
}

void NativeEventFilter::press(const QPoint& screenPosition)
{
    m_downPosition = m_lastPosition = screenPosition;
    m_hasFired = false;
    m_timer.start();
}

void NativeEventFilter::move(const QPoint& screenPosition)
{
    if ((screenPosition - m_downPosition).manhattanLength() > MovementLimit)
        m_timer.stop();
    m_lastPosition = screenPosition;
}

void NativeEventFilter::release()
{
    m_timer.stop();
    if (!std::exchange(m_hasFired, false) ||
        (m_lastPosition - m_downPosition).manhattanLength() > MovementLimit)
        return;
    QWidget* const widget = QApplication::widgetAt(m_lastPosition);
    if (!widget || isFeedbackDisabled(widget) || isFeedbackDisabled(widget->window()))
        return;
    const auto* const support = perApplication<NuvoGestureSupportStaticPrivate>();
    if (support->isPressAndHoldBlocked(m_lastPosition) || !m_recognizer.giveUpRipple())
        return;
    perApplication<TouchPress>()->takeBack();
    postRightClick(widget, m_lastPosition);
}
