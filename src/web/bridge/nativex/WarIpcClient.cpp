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

// Waits until the service is ready. Returns false if its program ends or takes too long.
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
    // Removes clients that were killed. The service can still work for a killed client, whose number is free
    // when both have closed the channel.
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
    // Releases the channel while the lock is held, so that no other client gets the number before.
    m_channel.reset();
    m_live.reset();
}

bool WarIpcClient::launchServer(const QString& program)
{
    if (!m_channel)
        return false;
    // Only one client at a time starts the service. The next one finds it running.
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
        // The late reply can be in the memory in which the request would be written.
        m_isOverdue = isServerRunning() && server == m_overdueServer && !m_channel->received().wait(0);
        return false;
    }
    m_channel->releaseReceived();
    // Removes the event of a late reply to an earlier request.
    m_channel->received().reset();
    // If the service's process is replaced, the new one doesn't know the request.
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
