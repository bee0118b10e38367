/*
 * Serves native library calls to clients that list themselves by number, and keeps one channel for
 * each listed number. start() announces the service. After that, followClients() runs on the event
 * loop when a client arrives and at each tick of the timer. updateChannels() reads and rewrites
 * the list of numbers, so both callers hold the lock around it.
 */
#include "NativeXService.h"

#include "ClientChannel.h"

#include <QCoreApplication>
#include <QDateTime>

#include <algorithm>

using platform::KernelEvent;

namespace {

// In milliseconds. There is no notification when a client ends, so this is checked regularly.
constexpr int PauseBetweenLooks = 2000;

} // namespace

NativeXService::NativeXService(const QString& name)
    : WarIpcBase(name)
    , m_arrivals(clientHasCome().handle(), QSocketNotifier::Read)
{
    QObject::connect(&m_arrivals, &QSocketNotifier::activated, [this] {
        // The notifier fires as long as the handle is readable, so the event is taken first, with
        // a zero timeout that can't block.
        clientHasCome().wait(0);
        followClients();
    });
    QObject::connect(&m_look, &QTimer::timeout, [this] { followClients(); });
}

NativeXService::~NativeXService() = default;

bool NativeXService::start()
{
    {
        const Lock lock(*this);
        if (isServerRunning())
            return false;
        // Set first, so that clients don't mistake this process for an earlier one.
        setServerIdentity(QDateTime::currentMSecsSinceEpoch());
        m_live = std::make_unique<KernelEvent>(nameOf("_LiveEvent"), KernelEvent::Reset::Manual);
        if (!m_live->isValid())
            return false;
        updateChannels();
    }
    // Set after the lock is released and the channels are open, so that a client woken by it can
    // go ahead at once.
    KernelEvent(nameOf("_WaitServerEvent")).set();
    m_look.start(PauseBetweenLooks);
    return true;
}

void NativeXService::followClients()
{
    // Objects and channels must not disappear beneath a running call. The next tick of the timer
    // makes up for the skipped look.
    if (m_objects.isCalling())
        return;
    m_objects.releaseObjectsOfEndedClients();
    const Lock lock(*this);
    updateChannels();
    if (m_channels.empty()) {
        // Reset with the lock, so that the next client finds no service and starts another process.
        m_live.reset();
        QCoreApplication::quit();
    }
}

void NativeXService::updateChannels()
{
    Numbers numbers = readNumbers();
    const auto hasEnded = [this](quint32 number) {
        return !KernelEvent::exists(clientLiveEventName(number));
    };
    // Removing keeps the order, which the binary search below needs. If 5 has ended, {3, 5, 8}
    // becomes {3, 8}, is written back, and channel 5 is erased.
    const auto end = std::remove_if(numbers.begin(), numbers.end(), hasEnded);
    if (end != numbers.end()) {
        numbers.erase(end, numbers.end());
        writeNumbers(numbers);
    }
    for (auto channel = m_channels.begin(); channel != m_channels.end();) {
        const bool isListed = std::binary_search(numbers.begin(), numbers.end(), channel->first);
        channel = isListed ? std::next(channel) : m_channels.erase(channel);
    }
    for (const quint32 number : numbers) {
        // For a new number this inserts a null pointer, which is then filled. Existing channels
        // are left as they are.
        auto& channel = m_channels[number];
        if (!channel)
            channel =
                std::make_unique<ClientChannel>(channelName(number), [this](const KJSVariantList& request) {
                    return m_objects.answer(request);
                });
    }
}
