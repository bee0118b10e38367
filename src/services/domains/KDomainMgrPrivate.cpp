#include "services/domains/KDomainMgrPrivate.h"

#include "core/ProgramStart.h"
#include "core/UsageEvents.h"
#include "platform/AddressForLog.h"
#include "platform/krt/kcmc.h"
#include "platform/krt/settings.h"
#include "runtime/KxLoggerLite.h"
#include "runtime/threads/KThreadTiming.h"
#include "services/account/AccountClient.h"
#include "services/account/AccountInterfaces.h"
#include "services/domains/KDomainConfig.h"
#include "services/domains/KDomainConfigsMgr.h"

#include <QCoreApplication>

namespace {

enum Error {
    LocalConfigMissing,
    OpenFailed,
    CreateFailed,
    WriteFailed,
    ContentsInvalid,
    DownloadFailed,
    NoUnknownZoneGroup,
    NoDefaultZoneGroup,
};

const char* const ErrorMessages[] = {
    "local config missing",
    "failed to open config",
    "failed to create config",
    "failed to write config",
    "invalid config contents",
    "failed to download config",
    "UNKNOWN zone group doesn't exist",
    "DEFAULT zone group doesn't exist",
};

void reportError(Error error, const QString& details = {})
{
    // Sent later, because the receiver may be waiting for the lock that this thread holds.
    const corvane::UsageValues values{{"error_code", QString::number(error)},
                                      {"error_msg", ErrorMessages[error]},
                                      {"error_details", details}};
    QMetaObject::invokeMethod(
        QCoreApplication::instance(),
        [values] { corvane::postUsageEvent("corvane_kdomainmgr_error", values); }, Qt::QueuedConnection);
    KxLoggerLite::writeError("kdomainmgr", QString(ErrorMessages[error]));
}

// Services that have moved to another service's address, with the names that callers may still use.
const std::pair<const char*, const char*> FallbackNames[] = {
    {"pagrio_link", "pagrio"},
    {"pagrio_api", "pagrio"},
    {"pagrio_api_spec", "pagrio"},
    {"divive_kplugin_api", "pluginids"},
    {"divive_kflow_api", "pluginflow"},
    {"divive_kflowrt_api", "pluginflowrt"},
    {"divive_sign_api", "newsign"},
    {"divive_message_api", "msgcenter"},
    {"divive_mavzarn_api_spec", "clouddoc"},
    {"pagrio_editlock_api", "docteamrest"},
    {"pagrio_editlock_api_spec", "docteamrest"},
};

QString resolvedName(const QString& name)
{
    const auto found =
        std::find_if(std::begin(FallbackNames), std::end(FallbackNames),
                     [&name](const auto& names) { return name == QLatin1String(names.first); });
    if (found == std::end(FallbackNames) || !krt::kcmc::support("DomainServiceNameFallback"))
        return name;
    if (krt::kcmc::support("DomainServiceNameFallbackLog")) {
        const QString text = QString("[KDomainMgrPrivate::getFallbackDomainServiceName]\"%1\" fallback to "
                                     "\"%2\"")
                                 .arg(name, found->second);
        KxLoggerLite::writeInfo("kdomainmgr", text);
    }
    return found->second;
}

// Returns the zone in which the user has registered, according to the account or else to the last sign-in.
QString userZone()
{
    if (!krt::kcmc::support("DomainZoneFromLoginInfo"))
        return {};
    if (kacctoutsdk::IAccount* const account = corvane::currentAccount()) {
        const QString region = account->sessionInfo().region;
        if (!region.isEmpty())
            return region;
    }
    return krt::KVEKCloudSettings().value("logininfo/uzone").toString().toUpper();
}

} // namespace

KDomainMgrPrivate::KDomainMgrPrivate(const QString& localPath, const QString& url, QObject* parent)
    : QObject(parent)
    , m_localPath(localPath)
    , m_url(url)
{}

KDomainMgrPrivate::~KDomainMgrPrivate() = default;

KDomainConfigsMgr* KDomainMgrPrivate::configsMgr()
{
    if (m_configsMgr || !isUsingNewConfigMgr())
        return m_configsMgr.get();
    m_configsMgr = std::make_unique<KDomainConfigsMgr>();
    KDomainConfigsMgr* const manager = m_configsMgr.get();
    manager->moveToThread(thread());
    const auto listen = [this, manager](auto signal, auto slot) {
        connect(manager, signal, this, slot, Qt::DirectConnection);
    };
    listen(&KDomainConfigsMgr::sig_configUpdated, &KDomainMgrPrivate::onConfigUpdated);
    listen(&KDomainConfigsMgr::sig_configLocalMissing, &KDomainMgrPrivate::onConfigLocalMissing);
    listen(&KDomainConfigsMgr::sig_configOpenFailed, &KDomainMgrPrivate::onConfigOpenFailed);
    listen(&KDomainConfigsMgr::sig_configCreateFailed, &KDomainMgrPrivate::onConfigCreateFailed);
    listen(&KDomainConfigsMgr::sig_configWriteFailed, &KDomainMgrPrivate::onConfigWriteFailed);
    listen(&KDomainConfigsMgr::sig_configContentsInvalid, &KDomainMgrPrivate::onConfigContentsInvalid);
    listen(&KDomainConfigsMgr::sig_configDownloadFailed, &KDomainMgrPrivate::onConfigDownloadFailed);
    manager->initConfigs();
    return manager;
}

KDomainConfig* KDomainMgrPrivate::config()
{
    if (m_config || isUsingNewConfigMgr())
        return m_config.get();
    m_config = std::make_unique<KDomainConfig>(m_localPath, m_url, m_mutex);
    KDomainConfig* const config = m_config.get();
    config->moveToThread(thread());
    const auto listen = [this, config](auto signal, auto slot) {
        connect(config, signal, this, slot, Qt::DirectConnection);
    };
    listen(&KDomainConfig::configUpdated, &KDomainMgrPrivate::onConfigUpdated);
    listen(&KDomainConfig::configLocalMissing, &KDomainMgrPrivate::onConfigLocalMissing);
    listen(&KDomainConfig::configOpenFailed, &KDomainMgrPrivate::onConfigOpenFailed);
    listen(&KDomainConfig::configCreateFailed, &KDomainMgrPrivate::onConfigCreateFailed);
    listen(&KDomainConfig::configWriteFailed, &KDomainMgrPrivate::onConfigWriteFailed);
    listen(&KDomainConfig::configContentsInvalid, &KDomainMgrPrivate::onConfigContentsInvalid);
    listen(&KDomainConfig::configDownloadFailed, &KDomainMgrPrivate::onConfigDownloadFailed);
    listen(&KDomainConfig::configsCheckFinished, &KDomainMgrPrivate::onConfigsCheckFinished);
    listen(&KDomainConfig::encryptConfigReady, &KDomainMgrPrivate::configEncryptConfigReady);
    config->initConfig();
    return config;
}

KDomainMgrPrivate::Resolved KDomainMgrPrivate::resolveService(const QString& name)
{
    const auto guard = lock();
    const auto service = services.constFind(resolvedName(name));
    if (service == services.constEnd())
        return {};
    const auto servedIn = [&service](const QString& zoneGroup) {
        return Resolved{service->name, zoneGroup, service->zones.value(zoneGroup)};
    };

    const bool goesByAddress = service->routeBy == QLatin1String("reg_zone > geo_ip");
    if (service->routeBy == QLatin1String("reg_zone") || goesByAddress) {
        const QString zoneGroup = zoneGroups.value(userZone());
        if (!zoneGroup.isEmpty() || !goesByAddress)
            return servedIn(zoneGroup);
    }
    const QString zoneGroup = goesByAddress ? "UNKNOWN" : "DEFAULT";
    if (!service->zones.contains(zoneGroup))
        reportError(goesByAddress ? NoUnknownZoneGroup : NoDefaultZoneGroup);
    return servedIn(zoneGroup);
}

void KDomainMgrPrivate::updateDomain(bool force, bool switchLocal)
{
    const auto guard = lock();
    m_isForced = force;
    m_isLocalSwitched = switchLocal;
    const auto whenStarted = [this] {
        if (const KThreadTiming* const start = corvane::comingStart())
            connect(start, &KThreadTiming::threadTiming, this, &KDomainMgrPrivate::onThreadTiming,
                    Qt::ConnectionType(Qt::QueuedConnection | Qt::UniqueConnection));
        else
            onThreadTiming();
    };
    QMetaObject::invokeMethod(this, whenStarted, Qt::QueuedConnection);
}

void KDomainMgrPrivate::onThreadTiming()
{
    const auto guard = lock();
    if (KDomainConfig* config = this->config())
        config->update(m_isForced, m_isLocalSwitched);
}

void KDomainMgrPrivate::onConfigUpdated()
{
    if (isUsingNewConfigMgr()) {
        Q_EMIT configUpdated();
        return;
    }
    const auto guard = lock();
    const DomainTables& tables = m_config->tables();
    zoneGroups.clear();
    for (const KDomainZoneGroup& group : tables.zoneGroups) {
        for (const QString& zone : group.zones)
            zoneGroups.insert(zone, group.id);
    }
    services = tables.services;
    // Includes all zones, because the user's zone may change before the next configuration.
    QMap<QString, bool> encryptionByUrl;
    for (const KDomainService& service : std::as_const(services)) {
        for (const KDomainAddress& address : service.zones) {
            const QString url = composeDomainUrl(address);
            servicesByUrl.insert(url, service.name);
            encryptionByUrl.insert(url, address.encryption);
        }
    }
    for (const QString& name : services.keys()) {
        const KDomainAddress address = resolveService(name).address;
        if (!address.host.isEmpty())
            encryptionByUrl.insert(composeDomainUrl(address), address.encryption);
    }
    if (!encryption)
        encryption = std::make_unique<KEncryptionInfo>(this);
    encryption->updateEncryption(tables.encryptionJson, encryptionByUrl);
    Q_EMIT configUpdated();
}

void KDomainMgrPrivate::onConfigLocalMissing()
{
    reportError(LocalConfigMissing);
}

void KDomainMgrPrivate::onConfigOpenFailed(const QString& path)
{
    reportError(OpenFailed, "config path: " + path);
}

void KDomainMgrPrivate::onConfigCreateFailed(const QString& path)
{
    reportError(CreateFailed, "config path: " + path);
}

void KDomainMgrPrivate::onConfigWriteFailed(qint64 expectedSize, qint64 writtenSize, const QString& error)
{
    reportError(WriteFailed, QString("total bytes: %1, wrote bytes: %2, error info: %3")
                                 .arg(expectedSize)
                                 .arg(writtenSize)
                                 .arg(error));
}

void KDomainMgrPrivate::onConfigContentsInvalid(const QByteArray& contents)
{
    reportError(ContentsInvalid, "contents: " + QString::fromUtf8(contents));
}

void KDomainMgrPrivate::onConfigDownloadFailed(const QString& url, int errorCode, int httpStatus,
                                               const QString& description)
{
    reportError(DownloadFailed,
                QString("url: %1, error code: %2, http status code: %3, error description: %4")
                    .arg(platform::addressForLog(url), QString::number(errorCode),
                         QString::number(httpStatus), description));
}

void KDomainMgrPrivate::onConfigsCheckFinished(bool isSwitched, bool isReloaded)
{
    isDomainCfgLoad = true;
    Q_EMIT configsCheckFinished(isSwitched, isReloaded);
}

#include "moc_KDomainMgrPrivate.cpp"
