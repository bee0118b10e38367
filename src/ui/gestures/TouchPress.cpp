#include "ui/gestures/TouchPress.h"

#include <QApplication>
#include <QMouseEvent>

#include <utility>

namespace {

// Outside of every widget, on every screen.
constexpr QPoint farAway(-1000000, -1000000);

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
    m_isTakenBack = true;
    QWindow* const window = std::exchange(m_pressedWindow, nullptr);
    if (!window)
        return;
    QMouseEvent release(QEvent::MouseButtonRelease, farAway, farAway, farAway, Qt::LeftButton, Qt::NoButton,
                        Qt::NoModifier, Qt::MouseEventSynthesizedByApplication);
    QCoreApplication::sendEvent(window, &release);
}

bool TouchPress::eventFilter(QObject* watched, QEvent* event)
{
    switch (event->type()) {
    case QEvent::TouchBegin:
        if (watched->isWindowType())
            m_isTakenBack = false;
        return false;
    case QEvent::MouseButtonPress:
    case QEvent::MouseButtonRelease:
    case QEvent::MouseButtonDblClick:
    case QEvent::MouseMove: {
        const Qt::MouseEventSource source = static_cast<const QMouseEvent*>(event)->source();
        const bool isOfTouch =
            source == Qt::MouseEventSynthesizedByQt || source == Qt::MouseEventSynthesizedBySystem;
        if (!isOfTouch || !watched->isWindowType())
            return false;
        if (m_isTakenBack)
            return true;
        if (event->type() == QEvent::MouseButtonRelease)
            m_pressedWindow = nullptr;
        else if (event->type() != QEvent::MouseMove)
            m_pressedWindow = static_cast<QWindow*>(watched);
        return false;
    }
    default:
        return false;
    }
}
