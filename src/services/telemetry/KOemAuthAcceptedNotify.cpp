#include "services/telemetry/KOemAuthAcceptedNotify.h"

#include "platform/SettingsWatcher.h"
#include "platform/krt/settings.h"
#include "services/telemetry/KDcInfoCDetail.h"
#include "services/telemetry/PrivacyProtocol.h"

#include <atomic>

namespace {

std::atomic<bool> hasSeenAcceptance{false};

} // namespace

struct KOemAuthAcceptedNotify::Private
{
    std::function<void(bool)> callback;
    std::unique_ptr<platform::SettingsWatcher> watcher;
};

KOemAuthAcceptedNotify::KOemAuthAcceptedNotify(std::function<void(bool)> callback)
    : d(std::make_unique<Private>())
{
    d->callback = std::move(callback);
    connect(this, &KOemAuthAcceptedNotify::changed, this, &KOemAuthAcceptedNotify::onChanged);
    d->watcher = std::make_unique<platform::SettingsWatcher>(krt::KCommonSettings());
    connect(d->watcher.get(), &platform::SettingsWatcher::changed, this, &KOemAuthAcceptedNotify::changed);
    // The user may have agreed since the owner checked.
    onChanged();
}

KOemAuthAcceptedNotify::~KOemAuthAcceptedNotify() = default;

void KOemAuthAcceptedNotify::onChanged()
{
    const bool isAccepted = isPrivacyProtocolAccepted();
    if (hasSeenAcceptance.exchange(isAccepted) == isAccepted)
        return;
    // Deleted later, because this may be called by the watcher.
    if (isAccepted && d->watcher)
        d->watcher.release()->deleteLater();
    d->callback(isAccepted);
}

bool KDcInfoCDetail::isAuthPrivacyAccepted()
{
    static const bool wasAcceptedAtFirst = isPrivacyProtocolAccepted();
    return hasSeenAcceptance || wasAcceptedAtFirst;
}

#include "moc_KOemAuthAcceptedNotify.cpp"
