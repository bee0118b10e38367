/*
 * Filters the events of the whole application and swallows input until a timer runs out, which
 * each new press starts again. Releases are swallowed as well, but don't prolong the pause.
 */
#include "web/bridge/dispatch/InputPause.h"

#include <QCoreApplication>
#include <QEvent>
#include <QTimer>

using namespace std::chrono_literals;

namespace corvane {

InputPause::InputPause(QObject* parent, std::function<void()> ended)
    : QObject(parent)
    , m_timer(new QTimer(this))
{
    m_timer->setSingleShot(true);
    m_timer->callOnTimeout([=] {
        // Removed before the callback, so that input works again while it runs. The object is
        // deleted later, because its own timer is still emitting the signal.
        QCoreApplication::instance()->removeEventFilter(this);
        deleteLater();
        if (ended)
            ended();
    });
    m_timer->start(500ms);
    QCoreApplication::instance()->installEventFilter(this);
}

bool InputPause::eventFilter(QObject*, QEvent* event)
{
    switch (event->type()) {
    case QEvent::KeyPress:
    case QEvent::MouseButtonPress:
    case QEvent::MouseButtonDblClick:
    case QEvent::TouchBegin:
        // Restarts with the interval from the constructor. A key that is held down repeats its
        // press and so prolongs the pause.
        m_timer->start();
        return true;
    case QEvent::KeyRelease:
    case QEvent::MouseButtonRelease:
    case QEvent::Shortcut:
    case QEvent::ShortcutOverride:
    case QEvent::TouchEnd:
        return true;
    default:
        return false;
    }
}

} // namespace corvane
