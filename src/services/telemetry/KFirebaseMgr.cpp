#include "services/telemetry/KFirebaseMgr.h"

#include "core/KCoreApplication.h"
#include "platform/krt/onlineparams.h"
#include "services/telemetry/CollectionAddOn.h"
#include "services/telemetry/KDcInfoC.h"

#include <QLibrary>
#include <QPointer>

namespace {

bool isSwitchedOff()
{
    QVariant value;
    return krt::onlineparams::getParam_extra("mac_switch_config", "enable_firebase", value) &&
           value.toString() != "on";
}

} // namespace

struct KFirebaseMgr::Private
{
    QPointer<QLibrary> library;
    decltype(&remoteConfigFetch) fetch = nullptr;
    decltype(&remoteConfigValueForKey) valueForKey = nullptr;
};

KFirebaseMgr::KFirebaseMgr()
    : d(std::make_unique<Private>())
{}

KFirebaseMgr::~KFirebaseMgr() = default;

KFirebaseMgr* KFirebaseMgr::instance()
{
    // Never deleted, because the add-on can call it until the process ends.
    static auto* const manager = new KFirebaseMgr;
    return manager;
}

bool KFirebaseMgr::init()
{
    if (hasConfigured() || isSwitchedOff())
        return false;
    const auto* const application = corvane::application();
    KDcInfoC* const bridge = application ? application->getDcInfo() : nullptr;
    if (!bridge)
        return false;
    bridge->ensurePolished();
    d->library = bridge->lib();
    if (!d->library || !d->library->isLoaded())
        return false;
    d->fetch = reinterpret_cast<decltype(d->fetch)>(d->library->resolve("remoteConfigFetch"));
    d->valueForKey =
        reinterpret_cast<decltype(d->valueForKey)>(d->library->resolve("remoteConfigValueForKey"));
    if (!d->fetch || !d->valueForKey)
        return false;
    fetchRemoteConfig(false);
    return true;
}

void KFirebaseMgr::unInit()
{
    disconnect();
    *d = {};
}

bool KFirebaseMgr::hasConfigured() const
{
    return d->library && d->library->isLoaded();
}

void KFirebaseMgr::fetchRemoteConfig(bool flag)
{
    if (d->fetch)
        d->fetch(flag, [](bool isFetched) { instance()->onFirebaseConfigFetechedCallback(isFetched); });
}

void KFirebaseMgr::onFetchRemoteConfig()
{
    fetchRemoteConfig(true);
}

void KFirebaseMgr::onFirebaseConfigFetechedCallback(bool isFetched)
{
    Q_EMIT firebaseConfigFeteched(isFetched);
}

QString KFirebaseMgr::getStringValue(const QString& key) const
{
    if (key.isEmpty() || !d->valueForKey)
        return {};
    const auto* const name = reinterpret_cast<const char16_t*>(key.utf16());
    QString text(d->valueForKey(name, nullptr, 0), Qt::Uninitialized);
    const int length = d->valueForKey(name, reinterpret_cast<char16_t*>(text.data()), text.size());
    // The value may have changed between the two calls.
    return length <= text.size() ? text.left(length) : getStringValue(key);
}

QJsonDocument KFirebaseMgr::getJsonValue(const QString& key) const
{
    return QJsonDocument::fromJson(getStringValue(key).toUtf8());
}

#include "moc_KFirebaseMgr.cpp"
