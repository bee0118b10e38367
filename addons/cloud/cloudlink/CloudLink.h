#pragma once

#include "AnswerDelivery.h"

#include <QBasicTimer>
#include <QObject>
#include <QStringList>
#include <QTimer>

#include <deque>
#include <functional>
#include <map>
#include <memory>
#include <set>
#include <vector>

class KChannelNotifyHandler;
class KIPCClientChannel;
namespace vek::zarn {
class CallAnswer;
class CloudClientCobSvIf;
class CloudProcessCobClient;
class CloudState;
} // namespace vek::zarn

// A program's connection to the process of the cloud service. Calls start the process if it isn't running,
// without waiting for it. Each call gets one result; if the process ends first, that is an error. Calls are
// thread-safe. Use everything else on the object's own thread, which needs an event loop.
class CloudLink : public QObject
{
    Q_OBJECT

public:
    using Client = vek::zarn::CloudProcessCobClient;

    // `events` receives the notifications for all programs, on this object's thread.
    explicit CloudLink(std::shared_ptr<vek::zarn::CloudClientCobSvIf> events);
    ~CloudLink() override;

    static bool isRunning();

    // Calls a method with strings. Returns the call's ID, or an empty string if the call can't be sent.
    QString call(const QString& method, const QStringList& texts, const Receiver& receiver);
    // Calls a method with a message. Returns the call's ID, or an empty string if the call can't be sent.
    QString callWith(const QString& method, const QGenericArgument& argument, const Receiver& receiver);
    // Calls a method with an encoded message. Returns the call's ID, or an empty string if the call can't be
    // sent.
    QString callWith(const QString& method, const std::string& argument, const Receiver& receiver);
    // Cancels a call. Returns false if its result is already being delivered or the call is unknown.
    bool cancel(const QString& callId);

    // Sends a command line to the process, or starts the process with it.
    void run(const QString& commandLine);
    void connectToProcess();
    // Requests the service's state. stateArrived() reports it.
    void askForState();

Q_SIGNALS:
    void stateArrived(const vek::zarn::CloudState& state);
    void disconnected();

protected:
    void timerEvent(QTimerEvent* event) override;

private:
    using Send =
        std::function<void(Client& client, std::function<void(const vek::zarn::CallAnswer*)> answer)>;
    struct Call
    {
        Receiver receiver;
        Send send;
    };
    struct Answered
    {
        Receiver receiver;
        quint64 callId;
        std::shared_ptr<const vek::zarn::CallAnswer> answer;
    };
    class Watcher;

    QString add(const Receiver& receiver, Send send);
    // Sends a call. Returns false if it has failed already.
    bool send(quint64 callId, const Call& call);
    // Sends pending calls in their order, up to the number that the process accepts at the same time.
    void sendWaiting();
    // Delivers the result of a call. If `answer` is null, the call has failed.
    void finish(quint64 callId, const vek::zarn::CallAnswer* answer);
    void deliverAnswers(Qt::ConnectionType connection);
    void failCalls(bool isAll);
    // Lets all pending calls fail, because the process can't be reached.
    void giveUp();

    void startProcess(const QString& commandLine);
    void lookForProcess();
    void onConnected();
    void requestState();
    void onLost();

    const std::shared_ptr<vek::zarn::CloudClientCobSvIf> m_events;
    const std::shared_ptr<KChannelNotifyHandler> m_watcher;
    std::shared_ptr<KIPCClientChannel> m_channel;
    std::unique_ptr<Client> m_client;

    enum { Idle, Starting, Connecting, Connected } m_stage = Idle;
    QTimer m_look;
    qint64 m_processId = 0; // the ID of the process that this object has started
    int m_attempts = 0;
    QStringList m_commands; // command lines for the process, until it can be reached

    std::map<quint64, Call> m_calls; // keyed by ID, until they have a result or are cancelled
    std::deque<quint64> m_waiting;   // IDs of calls that aren't sent yet
    std::set<quint64> m_sent;        // IDs of calls without a result, including cancelled ones
    bool m_isSending = false;        // stays true after a failure until the process's state is known
    // Results that are delivered from the event loop, never inside a call. A timer costs less than an event
    // for each.
    std::vector<Answered> m_answered;
    QBasicTimer m_delivery;
};
