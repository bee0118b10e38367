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

// Forwards the usage events of lower layers.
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

    // Returns a lock that keeps the add-on loaded. Loads the add-on first if necessary.
    std::shared_lock<std::shared_mutex> lockAddOn();
    template<typename Map>
    void post(const QString& name, const Map& pairs, uint a, uint b, KDcProbability probability);

    // Returns the path of the add-on, which the first call determines.
    QString addOnPath();
    void storeAddOnPath(const QString& path);

    KDcInfoC& bridge;
    UsageEventsToDcInfo receiver;
    QElapsedTimer runTime;
    QSharedPointer<QLibrary> library;
    // Shared by callers of the add-on, and exclusive while it is unloaded.
    std::shared_mutex addOnMutex;
    CollectionAddOn addOn;

    std::once_flag polishOnce;
    std::atomic<std::thread::id> polishingThread{};
    std::atomic<bool> isPolished{false};
    std::atomic<bool> isLoaded{false};
    std::atomic<bool> isCollecting{false};
    std::atomic<bool> hasIds{false}; // whether the add-on knows who the user is

    std::mutex pathMutex;
    QString path;
    bool hasAskedForPlugin = false;
    // Used on the GUI thread only.
    std::unique_ptr<KOemAuthAcceptedNotify> privacyWatcher;
    std::unique_ptr<platform::SettingsWatcher> switchWatcher;
};

// The facts about installation and user that the add-on gets.
namespace collectionidentity {

QString parametersServerUrl();
QString collectorUrl();
// Adds the headers of every report.
void addHeaders(CollectionValues& values, bool isPrivacyAccepted);
void addPrivacyHeaders(CollectionValues& values, bool isPrivacyAccepted);
// Adds the headers that depend on the user.
void addAccountHeaders(CollectionValues& values);

} // namespace collectionidentity
