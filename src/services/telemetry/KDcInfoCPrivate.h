#pragma once

#include "core/UsageEvents.h"
#include "platform/SettingsWatcher.h"
#include "services/telemetry/CollectionAddOn.h"
#include "services/telemetry/KDcInfoC.h"
#include "services/telemetry/KOemAuthAcceptedNotify.h"

#include <QElapsedTimer>
#include <QLibrary>

#include <atomic>
#include <mutex>
#include <shared_mutex>
#include <thread>

// Events of the floors below.
class UsageEventsToDcInfo : public corvane::IUsageEventReceiver
{
public:
    explicit UsageEventsToDcInfo(KDcInfoC& bridge)
        : m_bridge(bridge)
    {}

    void receiveUsageEvent(const QString& name, const corvane::UsageValues& values, int oneIn) override
    {
        m_bridge.postGeneralEvent(name, values, 0, 0, KDcProbability(oneIn), true);
    }

private:
    KDcInfoC& m_bridge;
};

struct KDcInfoC::Private
{
    explicit Private(KDcInfoC& bridge)
        : bridge(bridge)
        , receiver(bridge)
    {}

    // Loads the add-on if that hasn't been done, and keeps it loaded.
    std::shared_lock<std::shared_mutex> lockAddOn();
    template<typename Map>
    void post(const QString& name, const Map& pairs, uint a, uint b, KDcProbability probability);

    // Where the add-on was found, settled by the first look.
    QString addOnPath();
    void storeAddOnPath(const QString& path);

    KDcInfoC& bridge;
    UsageEventsToDcInfo receiver;
    QElapsedTimer runTime;
    QSharedPointer<QLibrary> library;
    // Who calls the add-on shares the lock; only the end takes it alone.
    std::shared_mutex addOnMutex;
    CollectionAddOn addOn;

    std::once_flag polishOnce;
    std::atomic<std::thread::id> polishingThread{};
    std::atomic<bool> isPolished{false};
    std::atomic<bool> isLoaded{false};
    std::atomic<bool> isCollecting{false};

    std::mutex pathMutex;
    QString path;
    bool hasAskedForPlugin = false;
    // On the GUI thread.
    std::unique_ptr<KOemAuthAcceptedNotify> privacyWatcher;
    std::unique_ptr<platform::SettingsWatcher> switchWatcher;
};

// What the add-on is told of the installation and the user.
namespace collectionidentity {

QString parametersServerUrl();
QString collectorUrl();
// The headers that every report carries.
void addHeaders(CollectionValues& values, bool isPrivacyAccepted);
void addPrivacyHeaders(CollectionValues& values, bool isPrivacyAccepted);
// Those that change with the user.
void addAccountHeaders(CollectionValues& values);

} // namespace collectionidentity
