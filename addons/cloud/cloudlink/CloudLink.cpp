#include "CloudLink.h"

#include "CloudClient.h"
#include "CloudProcess.h"

#include "ipc/KChannelNotifyHandler.h"
#include "ipc/KIPCClientChannel.h"
#include "ipc/SerializeThriftArg.h"
#include "platform/KernelEvent.h"
#include "platform/Processes.h"
#include "platform/krt/dirs.h"
#include "platform/krt/ksafe.h"
#include "runtime/KxLoggerLite.h"
#include "services/cloud/messages/CloudProcessNames.h"
#include "services/cloud/messages/MessageTypes.h"

#include <thrift/async/TAsyncProtocolProcessor.h>
#include <thrift/protocol/TBinaryProtocol.h>

#include <QCoreApplication>
#include <QDir>

#include <atomic>

using namespace vek::zarn;

namespace {

constexpr int PauseBetweenLooks = 10;
// Several attempts are needed if another program starts the process at the same time, or the old process is
// just ending.
constexpr int MostAttempts = 5;
// The channel holds about twice as many messages, and refuses further ones.
constexpr size_t MostSentCalls = 500;

apache::thrift::protocol::TBinaryProtocolFactory protocols;

// Returns false if the result is incomplete or missing, because the process has just ended.
template<typename Answer>
bool receive(CloudLink::Client& client, void (CloudLink::Client::*read)(Answer&), Answer& answer)
{
    try {
        (client.*read)(answer);
        return true;
    } catch (const std::exception& exception) {
        KxLoggerLite::writeWarning("cloud link", QString::fromUtf8(exception.what()));
        return false;
    }
}

} // namespace

class CloudLink::Watcher : public KChannelNotifyHandler
{
public:
    explicit Watcher(CloudLink& link)
        : m_link(link)
    {}

    void onConnected() override { m_link.onConnected(); }
    void onDisconnected() override { m_link.onLost(); }
    void onError(LocalSocketError error) override
    {
        if (error == LocalSocketError::ServerNotFoundError)
            m_link.onLost();
    }

private:
    CloudLink& m_link;
};

CloudLink::CloudLink(std::shared_ptr<CloudClientCobSvIf> events)
    : m_events(std::move(events))
    , m_watcher(std::make_shared<Watcher>(*this))
{
    m_look.setInterval(PauseBetweenLooks);
    connect(&m_look, &QTimer::timeout, this, &CloudLink::lookForProcess);
    if (const QCoreApplication* const application = QCoreApplication::instance()) {
        moveToThread(application->thread());
        m_look.moveToThread(application->thread());
    }
}

CloudLink::~CloudLink()
{
    failCalls(true);
    deliverAnswers(Qt::QueuedConnection);
}

bool CloudLink::isRunning()
{
    return platform::KernelEvent::exists(CloudProcessIsReady);
}

QString CloudLink::call(const QString& method, const QStringList& texts, const Receiver& receiver)
{
    std::vector<std::string> arguments;
    for (const QString& text : texts)
        arguments.push_back(text.toStdString());
    return add(receiver, [method = method.toStdString(), arguments](Client& client, const auto& answer) {
        client.call(
            [answer](Client* client) {
                CallAnswer received;
                answer(receive(*client, &Client::recv_call, received) ? &received : nullptr);
            },
            method, arguments);
    });
}

QString CloudLink::callWith(const QString& method, const QGenericArgument& argument, const Receiver& receiver)
{
    // A few methods have a string as their only argument.
    if (qstrcmp(argument.name(), "std::string") == 0 && argument.data())
        return callWith(method, *static_cast<const std::string*>(argument.data()), receiver);
    const apache::thrift::TBase* const message = messageIn(argument);
    return message ? callWith(method, serializeThriftArg(message), receiver) : QString();
}

QString CloudLink::callWith(const QString& method, const std::string& argument, const Receiver& receiver)
{
    return add(receiver, [=, method = method.toStdString()](Client& client, const auto& answer) {
        client.callWith(
            [answer](Client* client) {
                CallAnswer received;
                answer(receive(*client, &Client::recv_callWith, received) ? &received : nullptr);
            },
            method, argument);
    });
}

QString CloudLink::add(const Receiver& receiver, Send send)
{
    static std::atomic<quint64> lastId{0};
    const quint64 id = ++lastId;
    QMetaObject::invokeMethod(this, [this, id, call = Call{receiver, std::move(send)}] {
        m_calls.emplace(id, call);
        m_waiting.push_back(id);
        if (m_stage == Connected)
            sendWaiting();
        else
            connectToProcess();
    });
    return QString::number(id);
}

void CloudLink::sendWaiting()
{
    // A call that fails immediately calls back from within the loop.
    if (std::exchange(m_isSending, true))
        return;
    while (m_stage == Connected && !m_waiting.empty() && m_sent.size() < MostSentCalls) {
        const auto call = m_calls.find(m_waiting.front());
        m_waiting.pop_front();
        if (call == m_calls.end() || send(call->first, Call(call->second)))
            continue;
        // The process may have ended. If so, onLost() comes soon, and the next process gets the other calls.
        const auto goOn = [this] {
            m_isSending = false;
            sendWaiting();
        };
        QMetaObject::invokeMethod(this, goOn, Qt::QueuedConnection);
        return;
    }
    m_isSending = false;
}

bool CloudLink::send(quint64 callId, const Call& call)
{
    const auto end = [this, callId](const CallAnswer* answer) {
        m_sent.erase(callId);
        finish(callId, answer);
    };
    m_sent.insert(callId);
    try {
        call.send(*m_client, [this, end](const CallAnswer* answer) {
            end(answer);
            sendWaiting();
        });
    } catch (const std::exception& exception) {
        KxLoggerLite::writeWarning("cloud link", QString::fromUtf8(exception.what()));
        end(nullptr);
    }
    return m_sent.count(callId) > 0;
}

bool CloudLink::cancel(const QString& callId)
{
    return m_calls.erase(callId.toULongLong()) > 0;
}

void CloudLink::finish(quint64 callId, const CallAnswer* answer)
{
    const auto call = m_calls.extract(callId);
    if (!call)
        return;
    m_answered.push_back({call.mapped().receiver, callId,
                          answer ? std::make_shared<CallAnswer>(*answer) : std::make_shared<CallAnswer>()});
    m_delivery.start(0, this);
}

void CloudLink::timerEvent(QTimerEvent*)
{
    m_delivery.stop();
    deliverAnswers(Qt::AutoConnection);
}

void CloudLink::deliverAnswers(Qt::ConnectionType connection)
{
    // A receiver can delete this object or run an event loop of its own.
    for (const Answered& answered : std::exchange(m_answered, {}))
        deliver(answered.receiver, QString::number(answered.callId), *answered.answer, connection);
}

void CloudLink::failCalls(bool isAll)
{
    std::vector<quint64> lost;
    for (const auto& [id, call] : m_calls) {
        if (isAll || m_sent.count(id))
            lost.push_back(id);
    }
    m_sent.clear();
    for (const quint64 id : lost)
        finish(id, nullptr);
}

void CloudLink::run(const QString& commandLine)
{
    QMetaObject::invokeMethod(this, [this, commandLine] {
        if (m_stage == Connected) {
            m_client->runCommand([](Client*) {}, commandLine.toStdString());
        } else if (m_stage == Idle && !isRunning()) {
            startProcess(commandLine);
        } else {
            if (!commandLine.isEmpty())
                m_commands << commandLine;
            connectToProcess();
        }
    });
}

void CloudLink::connectToProcess()
{
    if (m_stage != Idle)
        return;
    if (!isRunning()) {
        startProcess({});
        return;
    }
    m_stage = Connecting;
    m_channel = std::make_shared<KIPCClientChannel>(m_watcher);
    m_channel->setServiceProcessor(std::make_shared<apache::thrift::async::TAsyncProtocolProcessor>(
        std::make_shared<CloudClientAsyncProcessor>(m_events),
        std::make_shared<apache::thrift::protocol::TBinaryProtocolFactory>()));
    m_client = std::make_unique<Client>(m_channel, &protocols);
    m_channel->connectToServer(QString(CloudPipe).toStdWString());
}

void CloudLink::startProcess(const QString& commandLine)
{
    const QString program = krt::dirs::frameworks("zarn");
    const QStringList arguments = commandLine.isEmpty() ? QStringList() : QStringList{commandLine};
    if (++m_attempts > MostAttempts ||
        !krt::ksafe::KProcess::StartDetach(program, arguments, QDir::homePath(), &m_processId)) {
        KxLoggerLite::writeWarning("cloud link", "the cloud service can't be started");
        giveUp();
        return;
    }
    m_stage = Starting;
    m_look.start();
}

void CloudLink::giveUp()
{
    m_attempts = 0;
    m_commands.clear();
    failCalls(true);
}

void CloudLink::lookForProcess()
{
    const bool isReady = isRunning();
    if (!isReady && platform::isProcessRunning(quint32(m_processId)))
        return;
    // The process has either been reached or ended again.
    m_look.stop();
    m_stage = Idle;
    connectToProcess();
}

// Waits for the first response before sending calls, because a process that is about to end gives none.
void CloudLink::onConnected()
{
    requestState();
}

void CloudLink::askForState()
{
    if (m_stage == Connected)
        requestState();
    else
        connectToProcess();
}

void CloudLink::requestState()
{
    m_client->state([this](Client* client) {
        CloudState state;
        if (!receive(*client, &Client::recv_state, state))
            return;
        if (m_stage == Connecting) {
            m_stage = Connected;
            m_attempts = 0;
            for (const QString& command : std::exchange(m_commands, {}))
                client->runCommand([](Client*) {}, command.toStdString());
            sendWaiting();
        }
        Q_EMIT stateArrived(state);
    });
}

void CloudLink::onLost()
{
    if (m_stage != Connecting && m_stage != Connected)
        return;
    const bool wasConnected = m_stage == Connected;
    m_stage = Idle;
    const bool isHopeless = !wasConnected && ++m_attempts > MostAttempts;
    if (isHopeless)
        giveUp();
    else
        failCalls(false);
    // A process that was just ending is replaced even without calls, because programs follow its state.
    if (!m_calls.empty() || !m_commands.isEmpty() || !(wasConnected || isHopeless))
        QMetaObject::invokeMethod(this, &CloudLink::connectToProcess, Qt::QueuedConnection);
    if (wasConnected)
        Q_EMIT disconnected();
}

#include "moc_CloudLink.cpp"
