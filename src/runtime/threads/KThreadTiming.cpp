/*
 * Keeps a one-time milestone and a set of state bits, and reports new bits to registered receivers
 * through events that the object posts to itself. setState() only posts. customEvent() then adds
 * the bits to the set and has another event posted for each connection that waits for them, and
 * that event runs the callback. Callbacks therefore never run inside setState() or the
 * registration, and states() lags behind until the first event is handled.
 */
#include "runtime/threads/KThreadTiming.h"

#include "runtime/KxLoggerLite.h"

#include <QCoreApplication>
#include <QEvent>
#include <QPointer>
#include <QTimer>

#include <vector>

struct KThreadTiming::Connection
{
    StateTypes pending; // requested and not reported yet
    // Becomes null when the receiver is deleted. The callback may hold a plain pointer to it, so
    // this is checked before each call.
    QPointer<QObject> receiver;
    std::function<void(StateTypes)> callback;

    QString receiverName() const
    {
        if (!receiver)
            return {};
        const QString className = QString::fromLatin1(receiver->metaObject()->className());
        return className.isEmpty() ? receiver->objectName() : className;
    }
};

struct KThreadTiming::Private
{
    bool milestoneReached = false;
    StateTypes states;
    std::vector<std::shared_ptr<Connection>> connections;
};

namespace {

constexpr int SelfNotificationDelay = 100;
// customEvent() chooses the payload's type by these numbers alone, so each may be posted to this
// object with one payload type only.
constexpr auto InvokeAllEvent = QEvent::Type(2234);
constexpr auto InvokeOneEvent = QEvent::Type(2235);

template<typename Payload, QEvent::Type EventType>
struct PayloadEvent : QEvent
{
    explicit PayloadEvent(const Payload& payload)
        : QEvent(EventType)
        , payload(payload)
    {}
    const Payload payload;
};

// Returns whether the application is one that reports itself when it has started.
bool isMainApplication(const QString& name)
{
    static const QStringList names{"vek", "plix", "vorn", "pdf", "vekoffice"};
    return names.contains(name);
}

constexpr char LogTag[] = "KThreadTiming";

QString number(KThreadTiming::StateTypes states)
{
    // AllStates appears in the log as -1, because the bits are read as a signed number.
    return QString::number(qint32(quint32(states)));
}

} // namespace

KThreadTiming::KThreadTiming(QObject* parent)
    : QObject(parent)
    , d(new Private)
{
    if (isMainApplication(QCoreApplication::applicationName()))
        return;
    const auto notifyAll = [this] {
        notifyThreadTiming();
        setState(AllStates);
    };
    // Counted from the start of the event loop, because the first window of a program that takes longer to
    // start would otherwise be painted after the optional work.
    QTimer::singleShot(0, this,
                       [this, notifyAll] { QTimer::singleShot(SelfNotificationDelay, this, notifyAll); });
}

KThreadTiming::~KThreadTiming() = default;

bool KThreadTiming::isThreadTimingFinished() const
{
    return d->milestoneReached;
}

void KThreadTiming::notifyThreadTiming()
{
    if (d->milestoneReached)
        return;
    // Set before the signal, so that slots see the milestone as reached and a repeated call from a
    // slot returns at once.
    d->milestoneReached = true;
    KxLoggerLite::writeInfo(LogTag, QStringLiteral("notifyThreadTiming"));
    Q_EMIT threadTiming();
}

KThreadTiming::StateTypes KThreadTiming::states() const
{
    return d->states;
}

void KThreadTiming::setState(StateType state)
{
    // testFlag() needs all bits of `state`, so AllStates is still posted when only HostReady is
    // set.
    if (!d->states.testFlag(state))
        invokeAll(state);
}

void KThreadTiming::invokeAll(StateType state)
{
    QCoreApplication::postEvent(this, new PayloadEvent<StateType, InvokeAllEvent>(state),
                                Qt::LowEventPriority);
    KxLoggerLite::writeInfo(LogTag, QStringLiteral("invokeAll: ") + number(state));
}

void KThreadTiming::doInvokeAll()
{
    KxLoggerLite::writeInfo(LogTag, QStringLiteral("doInvokeAll: ") + number(d->states));
    for (const auto& connection : d->connections) {
        // invokeOne() only posts, so no callback can change the list during this loop.
        if (connection->pending & d->states)
            invokeOne(connection);
    }
}

void KThreadTiming::invokeOne(const std::shared_ptr<Connection>& connection)
{
    KxLoggerLite::writeInfo(LogTag, QStringLiteral("invokeOne: ") + connection->receiverName());
    // Cleared when the call is posted, so that a later state doesn't post it again for the same
    // bits. With 0x3 pending and 0x1 set, 0x2 remains and keeps the connection in the list.
    connection->pending &= ~d->states;
    using Event = PayloadEvent<std::shared_ptr<Connection>, InvokeOneEvent>;
    QCoreApplication::postEvent(this, new Event(connection), Qt::LowEventPriority);
}

void KThreadTiming::doInvokeOne(const std::shared_ptr<Connection>& connection)
{
    auto& all = d->connections;
    // An earlier event may have removed the connection. If it waits for 0x3, and 0x1 and 0x2 are
    // both handled before its first call, that call gets 0x3 and leaves nothing pending.
    if (std::find(all.begin(), all.end(), connection) == all.end())
        return;
    if (connection->receiver) {
        KxLoggerLite::writeInfo(LogTag, QStringLiteral("doInvokeOne: ") + connection->receiverName());
        connection->callback(d->states);
    }
    // Checked again, because the callback may have added other receivers, or run an event loop in which this
    // one was deleted.
    if (!connection->pending || !connection->receiver)
        all.erase(std::remove(all.begin(), all.end(), connection), all.end());
}

void KThreadTiming::registerStatesChangedImpl(StateTypes states, QObject* receiver,
                                              std::function<void(StateTypes)> callback)
{
    if (!receiver)
        return;
    auto connection = std::make_shared<Connection>(Connection{states, receiver, std::move(callback)});
    d->connections.push_back(connection);
    KxLoggerLite::writeInfo(LogTag, QStringLiteral("registerStatesChanged: ") + connection->receiverName() +
                                        QStringLiteral(", ") + number(states));
    if (connection->pending & d->states)
        invokeOne(connection);
}

void KThreadTiming::customEvent(QEvent* event)
{
    if (event->type() == InvokeAllEvent) {
        const StateType state = static_cast<PayloadEvent<StateType, InvokeAllEvent>*>(event)->payload;
        // The same state may have been posted twice before the first event was handled.
        if (d->states.testFlag(state))
            return;
        d->states |= state;
        doInvokeAll();
    } else if (event->type() == InvokeOneEvent) {
        doInvokeOne(static_cast<PayloadEvent<std::shared_ptr<Connection>, InvokeOneEvent>*>(event)->payload);
    }
}

#include "moc_KThreadTiming.cpp"
