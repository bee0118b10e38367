/*
 * Runs a callback once an interval has passed, if the host offers it at a moment when the
 * application is idle. The first start() queues registerWithHost(), which either registers the
 * object with the idle service, so that event() drives it, or creates a QTimer that calls fire().
 * The settings are kept in members, so they can be changed before or after that choice.
 */
#include "services/domains/KTimerByIdle.h"

#include "core/IKAppIdleSvr.h"
#include "core/KCoreApplication.h"

#include <QEvent>
#include <QPointer>
#include <QTimer>

#include <limits>

KTimerByIdle::KTimerByIdle(QObject* parent, bool idleFlag)
    : QObject(parent)
    , m_idleFlag(idleFlag)
{}

KTimerByIdle::~KTimerByIdle() = default;

void KTimerByIdle::setInterval(quint64 milliseconds)
{
    m_interval = milliseconds;
    // QTimer takes an int, so its interval is cut to 2147483647 ms, about 24.8 days, while
    // m_interval keeps the full value for event().
    if (m_timer)
        m_timer->setInterval(int(qMin<quint64>(milliseconds, std::numeric_limits<int>::max())));
}

void KTimerByIdle::setSingleShot(bool isSingleShot)
{
    m_isSingleShot = isSingleShot;
    if (m_timer)
        m_timer->setSingleShot(isSingleShot);
}

void KTimerByIdle::setCallback(QObject* context, std::function<void()> callback)
{
    m_callback = [context = QPointer<QObject>(context), callback = std::move(callback)] {
        if (context)
            QMetaObject::invokeMethod(context, callback);
    };
}

void KTimerByIdle::start()
{
    m_isActive = true;
    m_sinceLastTime.start();
    if (m_isInitialized) {
        if (m_timer)
            m_timer->start();
        return;
    }
    m_isInitialized = true;
    // Queued, so the choice is made back in the event loop. A stop() before then still counts,
    // through m_isActive.
    QMetaObject::invokeMethod(this, &KTimerByIdle::registerWithHost, Qt::QueuedConnection);
}

void KTimerByIdle::stop()
{
    m_isActive = false;
    m_sinceLastTime.invalidate();
    if (m_timer)
        m_timer->stop();
}

void KTimerByIdle::registerWithHost()
{
    auto* const application = corvane::application();
    IKAppIdleSvr* const idle = application ? application->idleSvr() : nullptr;
    if (idle && idle->isEnabled()) {
        idle->registerObject(this, m_idleFlag);
        return;
    }
    m_timer = new QTimer(this);
    setInterval(m_interval);
    setSingleShot(m_isSingleShot);
    connect(m_timer, &QTimer::timeout, this, &KTimerByIdle::fire);
    if (m_isActive)
        m_timer->start();
}

void KTimerByIdle::fire()
{
    // Cleared before the callback runs, so that a callback that calls start() leaves the timer
    // active.
    if (m_isSingleShot)
        m_isActive = false;
    if (m_callback)
        m_callback();
}

bool KTimerByIdle::event(QEvent* event)
{
    // With an interval of 5000 ms, an idle event after 4000 ms is passed over, and one after 7000
    // ms fires and starts the count anew.
    if (int(event->type()) == IKAppIdleSvr::IdleEvent && m_isActive &&
        m_sinceLastTime.hasExpired(qint64(m_interval))) {
        m_sinceLastTime.start();
        fire();
    }
    return QObject::event(event);
}

#include "moc_KTimerByIdle.cpp"
