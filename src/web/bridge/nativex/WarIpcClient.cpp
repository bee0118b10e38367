#include "web/bridge/nativex/WarIpcClient.h"

#include "platform/Processes.h"
#include "platform/krt/KProcessLock.h"
#include "platform/krt/ksafe.h"

#include <QDeadlineTimer>

#include <algorithm>
#include <mutex>

using platform::KernelEvent;

namespace {

constexpr int LongestStart = 10000;
constexpr int PauseWhileStarting = 50;
constexpr int PauseBetweenLooks = 1000;

// A program that ends at once will never be ready.
bool waitForStart(KernelEvent& isReady, quint32 processId)
{
    for (int waited = 0; waited < LongestStart; waited += PauseWhileStarting) {
        if (isReady.wait(PauseWhileStarting))
            return true;
        if (!platform::isProcessRunning(processId))
            break;
    }
    return isReady.wait(0);
}

} // namespace

WarIpcClient::WarIpcClient(const QString& serviceName)
    : WarIpcBase(serviceName)
{
    const Lock lock(*this);
    Numbers numbers = readNumbers();
    // Clients that were killed. The service may still work for one: its number is free when both are gone.
    const auto isGone = [this](quint32 number) { return !WarChannelClient::exists(channelName(number)); };
    numbers.erase(std::remove_if(numbers.begin(), numbers.end(), isGone), numbers.end());
    if (numbers.size() >= MostClients)
        return;

    quint32 number = 0;
    while (number < numbers.size() && numbers[number] == number)
        ++number;
    numbers.insert(numbers.begin() + number, number);

    auto live = std::make_unique<KernelEvent>(clientLiveEventName(number));
    auto channel = std::make_unique<WarChannelClient>(channelName(number));
    if (!live->isValid() || !channel->isValid() || !writeNumbers(numbers))
        return;
    m_number = int(number);
    m_live = std::move(live);
    m_channel = std::move(channel);
    clientHasCome().set();
}

WarIpcClient::~WarIpcClient()
{
    if (m_number < 0)
        return;
    const Lock lock(*this);
    Numbers numbers = readNumbers();
    numbers.erase(std::remove(numbers.begin(), numbers.end(), quint32(m_number)), numbers.end());
    writeNumbers(numbers);
    // Before anyone else gets the number.
    m_channel.reset();
    m_live.reset();
}

bool WarIpcClient::launchServer(const QString& program)
{
    if (!m_channel)
        return false;
    // One start at a time: who comes second finds the service running.
    const std::unique_ptr<IKProcessLockInstance> start(
        _XCreateKProcessLockInstance(nameOf("_Start").toUtf8()));
    const std::lock_guard lock(*start);
    if (isServerRunning())
        return true;
    KernelEvent isReady(nameOf("_WaitServerEvent"));
    qint64 processId = 0;
    return krt::ksafe::KProcess::StartDetach(program, {"/nativex", nameOf("")}, {}, &processId) &&
           waitForStart(isReady, quint32(processId));
}

bool WarIpcClient::call(int longest)
{
    if (!m_channel)
        return false;
    const qint64 server = serverIdentity();
    if (m_isOverdue) {
        // The late answer may lie where the request was written.
        m_isOverdue = isServerRunning() && server == m_overdueServer && !m_channel->received().wait(0);
        return false;
    }
    m_channel->releaseReceived();
    // An answer that came too late for an earlier request isn't the one to this.
    m_channel->received().reset();
    // The next process knows nothing of a request that the last one has taken.
    const QDeadlineTimer end(longest);
    m_channel->sent().set();
    while (isServerRunning() && serverIdentity() == server && !end.hasExpired()) {
        if (m_channel->received().wait(int(qMin<qint64>(PauseBetweenLooks, end.remainingTime()))))
            return true;
    }
    m_isOverdue = end.hasExpired();
    m_overdueServer = server;
    m_channel->sent().reset();
    return false;
}
