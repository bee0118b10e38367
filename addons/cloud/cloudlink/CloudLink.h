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

// A program's connection to the cloud service's process. Whatever it is asked starts the process where it
// isn't running, and nobody waits for that. Each call has one answer: when the process ends, those that it
// owes are errors. Calls may come from any thread; the rest belongs to the link's own, which has an event
// loop.
class CloudLink : public QObject
{
    Q_OBJECT

public:
    using Client = vek::zarn::CloudProcessCobClient;

    // The events are told what the process tells everybody, on the link's thread.
    explicit CloudLink(std::shared_ptr<vek::zarn::CloudClientCobSvIf> events);
    ~CloudLink() override;

    static bool isRunning();

    // Ids are empty where a call can't be sent at all.
    QString call(const QString& method, const QStringList& texts, const Receiver& receiver);
    // With a message, or its bytes.
    QString callWith(const QString& method, const QGenericArgument& argument, const Receiver& receiver);
    QString callWith(const QString& method, const std::string& argument, const Receiver& receiver);
    // False when the answer is already on its way, or was never owed.
    bool cancel(const QString& callId);

    // The process gets the line when it starts, or as a command when it runs.
    void run(const QString& commandLine);
    void connectToProcess();
    // Answers with stateArrived.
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
    // Returns false if the call has failed already.
    bool send(quint64 callId, const Call& call);
    // Sends calls in their order, as many as the process takes at a time.
    void sendWaiting();
    // Without an answer it has failed.
    void finish(quint64 callId, const vek::zarn::CallAnswer* answer);
    void deliverAnswers(Qt::ConnectionType connection);
    void failCalls(bool isAll);
    // The process can't be had: whatever waits for it has failed.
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
    qint64 m_processId = 0; // that this link has started
    int m_attempts = 0;
    QStringList m_commands; // for the process, once it can be reached

    std::map<quint64, Call> m_calls; // by ID, until they are answered or cancelled
    std::deque<quint64> m_waiting;   // IDs of those that aren't sent yet
    std::set<quint64> m_sent;        // IDs that the process hasn't answered yet, with cancelled ones
    bool m_isSending = false;        // also after a failure, until it is clear whether the process has ended
    // Receivers hear from the event loop, never within a call. A timer comes around at less cost than an
    // event.
    std::vector<Answered> m_answered;
    QBasicTimer m_delivery;
};
