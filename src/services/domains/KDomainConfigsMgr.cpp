#include "services/domains/KDomainConfigsMgr.h"

#include "platform/AddressForLog.h"
#include "platform/krt/kcc.h"
#include "platform/krt/kcmc.h"
#include "runtime/KxLoggerLite.h"
#include "services/domains/KAccountRegionDomainConfig.h"
#include "services/domains/KGlobalDomainConfig.h"
#include "services/domains/KLocalDomainConfig.h"
#include "services/domains/KUserDomainConfigCache.h"

#include <vector>

Q_DECLARE_METATYPE(std::function<void()>)

namespace {

QString orDefault(const QString& zoneGroup)
{
    return zoneGroup.isEmpty() ? "DEFAULT" : zoneGroup;
}

} // namespace

bool isUsingNewConfigMgr()
{
    static const bool isUsed = krt::kcmc::support("DomainMgrUsingNewConfigMgr");
    return isUsed;
}

struct KDomainConfigsMgr::Private
{
    std::vector<std::unique_ptr<KDomainConfigBase>> sources; // in descending order of priority
    QMap<QString, QString> usedUrls;                         // keyed by service
    std::mutex cacheMutex;
    QMap<QString, KUserDomainConfigCache> userCaches; // keyed by user
};

KDomainConfigsMgr::KDomainConfigsMgr(QObject* parent)
    : QObject(parent)
    , d(std::make_unique<Private>())
{
    // Registered because updates from other threads pass a callback to this thread.
    qRegisterMetaType<std::function<void()>>("std::function<void()>");
    const auto reload = [this](const QString& path) {
        const std::lock_guard lock(d->cacheMutex);
        for (KUserDomainConfigCache& cache : d->userCaches)
            cache.reload(path);
    };
    connect(this, &KDomainConfigsMgr::sig_configFileChanged, this, reload, Qt::DirectConnection);
}

KDomainConfigsMgr::~KDomainConfigsMgr() = default;

void KDomainConfigsMgr::initConfigs()
{
    const auto add = [this](auto source) {
        using Source = KDomainConfigBase;
        // The first call may be on any thread, but downloads and timers need the manager's thread.
        source->moveToThread(thread());
        const auto relay = [&](auto from, auto to) {
            connect(source.get(), from, this, to, Qt::DirectConnection);
        };
        relay(&Source::sig_configUpdated, &KDomainConfigsMgr::sig_configUpdated);
        relay(&Source::sig_configLocalMissing, &KDomainConfigsMgr::sig_configLocalMissing);
        relay(&Source::sig_configFileChanged, &KDomainConfigsMgr::sig_configFileChanged);
        relay(&Source::sig_configCreateFailed, &KDomainConfigsMgr::sig_configCreateFailed);
        relay(&Source::sig_configOpenFailed, &KDomainConfigsMgr::sig_configOpenFailed);
        relay(&Source::sig_configWriteFailed, &KDomainConfigsMgr::sig_configWriteFailed);
        relay(&Source::sig_configContentsInvalid, &KDomainConfigsMgr::sig_configContentsInvalid);
        relay(&Source::sig_configDownloadFailed, &KDomainConfigsMgr::sig_configDownloadFailed);
        if (!source->initConfig()) {
            source.release()->deleteLater();
            return;
        }
        if (!d->sources.empty())
            d->sources.back()->setNextConfig(source.get());
        d->sources.push_back(std::move(source));
    };
    auto accountRegion = std::make_unique<KAccountRegionDomainConfig>();
    connect(this, &KDomainConfigsMgr::sig_updateAccountDomain, accountRegion.get(),
            &KAccountRegionDomainConfig::updateAccountRegionDomainConfig);
    connect(this, &KDomainConfigsMgr::sig_removeAccountCustomDomainCache, accountRegion.get(),
            &KAccountRegionDomainConfig::slot_removeAccountCustomDomainCache);
    add(std::move(accountRegion));
    add(std::make_unique<KGlobalDomainConfig>());
    add(std::make_unique<KOnlineDomainConfig>());
    add(std::make_unique<KLocalDomainConfig>());
}

KDomainAddress KDomainConfigsMgr::getDomainAddress(const QString& service, const QString& zoneGroup)
{
    const QString zone = orDefault(zoneGroup);
    KDomainAddress address;
    if (!d->sources.empty())
        address = d->sources.front()->getDomainService(service, zone).zones.value(zone);
    writeUsingDomainUrlChangedLog(service, address);
    return address;
}

KDomainAddress KDomainConfigsMgr::getUserDomainAddress(const QString& userId, const QString& service,
                                                       const QString& zoneGroup)
{
    const std::lock_guard lock(d->cacheMutex);
    KUserDomainConfigCache& cache = d->userCaches[userId];
    if (!cache.loadUserConfig(userId))
        return {};
    return cache.getDomainService(service).zones.value(orDefault(zoneGroup));
}

bool KDomainConfigsMgr::hasHost(const QString& scheme, const QString& host) const
{
    return std::any_of(d->sources.begin(), d->sources.end(),
                       [&](const auto& source) { return source->hasHost(scheme, host); });
}

QList<KDomainServiceState> KDomainConfigsMgr::getServiceStates() const
{
    const QString zone = orDefault({});
    QMap<QString, KDomainServiceState> states;
    for (const auto& source : d->sources) {
        const KDomainOrigin origin = source->origin();
        for (const KDomainService& service : source->services()) {
            const bool isAnswer = service.zones.contains(zone) && !states.contains(service.name);
            if (isAnswer)
                states[service.name] = {service.name, composeDomainUrl(service.zones[zone]), zone, origin};
        }
    }
    return states.values();
}

void KDomainConfigsMgr::updateAccountDomain(const QString& userId, const QString& companyId,
                                            const QString& coaId, std::function<void()> finished)
{
    Q_EMIT sig_updateAccountDomain(userId, companyId, coaId, std::move(finished));
}

void KDomainConfigsMgr::removeAccountCustomDomainCache(const QString& urls)
{
    Q_EMIT sig_removeAccountCustomDomainCache(urls);
}

void KDomainConfigsMgr::writeUsingDomainUrlChangedLog(const QString& service, const KDomainAddress& address)
{
    static const bool isOn = krt::kcc::value("vekoffice/common/DomainMgr/EnableDomainUrlChangedLog").toBool();
    if (!isOn || service.isEmpty())
        return;
    const QString url = composeDomainUrl(address);
    if (d->usedUrls.value(service) == url)
        return;
    d->usedUrls[service] = url;
    const QString text = QString("[KDomainConfigsMgr::writeUsingDomainUrlChangedLog]service=%1, url=%2")
                             .arg(service, platform::addressForLog(url));
    KxLoggerLite::writeInfo("corvane", text);
}

#include "moc_KDomainConfigsMgr.cpp"
