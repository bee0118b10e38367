#include "services/domains/KDomainMgr.h"

#include "platform/krt/kcmc.h"
#include "runtime/ciphers/KAesEncrypt.h"
#include "services/domains/GatewayEnvelope.h"
#include "services/domains/KDomainConfig.h"
#include "services/domains/KDomainConfigsMgr.h"
#include "services/domains/KDomainMgrPrivate.h"
#include "services/domains/RequestEncryption.h"

#include <QCoreApplication>
#include <QThread>

KDomainMgr::KDomainMgr(const QString& localConfigPath, const QString& configUrl, QObject* parent)
    : QObject(parent)
    , d(new KDomainMgrPrivate(localConfigPath, configUrl, this))
{
    connect(d, &KDomainMgrPrivate::configUpdated, this, &KDomainMgr::configUpdated, Qt::QueuedConnection);
    connect(d, &KDomainMgrPrivate::configsCheckFinished, this, &KDomainMgr::configsCheckFinished,
            Qt::QueuedConnection);
    connect(d, &KDomainMgrPrivate::configEncryptConfigReady, this, &KDomainMgr::sigEncryptConfigReady,
            Qt::QueuedConnection);
    const QCoreApplication* const application = QCoreApplication::instance();
    if (!parent && application && thread() != application->thread())
        moveToThread(application->thread());
}

KDomainMgr::KDomainMgr(QObject* parent)
    : KDomainMgr({}, {}, parent)
{}

KDomainMgr::~KDomainMgr() = default;

QString KDomainMgr::getDomainUrl(const QString& service) const
{
    const auto guard = d->lock();
    if (KDomainConfigsMgr* configs = d->configsMgr())
        return composeDomainUrl(configs->getDomainAddress(service, {}));
    d->config();
    return composeDomainUrl(d->resolveService(service).address);
}

QString KDomainMgr::getDomainUrl(const QString& service, const QString& zone) const
{
    const auto guard = d->lock();
    if (KDomainConfigsMgr* configs = d->configsMgr())
        return composeDomainUrl(configs->getDomainAddress(service, zone));
    QString url = getDomainUrl(service);
    if (const int star = url.indexOf('*'); star >= 0)
        url.replace(star, 1, zone);
    return url;
}

QString KDomainMgr::getAccountUrl() const
{
    return getDomainUrl("account");
}

QString KDomainMgr::getDriveUrl() const
{
    return getDomainUrl("drive");
}

QString KDomainMgr::getSecuritydocUrl() const
{
    return getDomainUrl("securitydoc");
}

QString KDomainMgr::getVipApiUrl() const
{
    return getDomainUrl("vipapi");
}

QString KDomainMgr::getServiceName(const QString& url) const
{
    const auto guard = d->lock();
    d->config();
    return d->servicesByUrl.value(url);
}

QString KDomainMgr::getZoneGroup(const QString& zone) const
{
    const auto guard = d->lock();
    d->config();
    return d->zoneGroups.value(zone);
}

QStringList KDomainMgr::getDomainAddressKeys() const
{
    const auto guard = d->lock();
    d->config();
    return d->services.keys();
}

bool KDomainMgr::isServiceHost(const QString& scheme, const QString& host) const
{
    const auto guard = d->lock();
    if (const KDomainConfigsMgr* configs = d->configsMgr())
        return configs->hasHost(scheme, host);
    d->config();
    return std::any_of(d->services.begin(), d->services.end(),
                       [&](const KDomainService& service) { return isServedAt(service, scheme, host); });
}

QList<KDomainServiceState> KDomainMgr::getServiceStates() const
{
    const auto guard = d->lock();
    if (const KDomainConfigsMgr* configs = d->configsMgr())
        return configs->getServiceStates();
    QList<KDomainServiceState> states;
    const DomainTables& tables = d->config()->tables();
    for (const QString& name : d->services.keys()) {
        const KDomainMgrPrivate::Resolved resolved = d->resolveService(name);
        states << KDomainServiceState{name, composeDomainUrl(resolved.address), resolved.zoneGroup,
                                      tables.origins.value(resolved.service)};
    }
    return states;
}

QString KDomainMgr::getOnlineConfigPath() const
{
    const auto guard = d->lock();
    return d->config() ? d->config()->cachePath() : QString();
}

bool KDomainMgr::isIntranet() const
{
    const auto guard = d->lock();
    return d->config() && d->config()->tables().isPrivate;
}

bool KDomainMgr::isIntranetV7() const
{
    const auto guard = d->lock();
    return d->config() && d->config()->tables().isPrivateV7;
}

bool KDomainMgr::isUseCustomDomain() const
{
    const auto guard = d->lock();
    return d->existingConfig() && d->existingConfig()->isUseCustomDomain();
}

bool KDomainMgr::isDomainCfgLoad() const
{
    return d->isDomainCfgLoad;
}

int KDomainMgr::getConfigEncryptMode() const
{
    const auto guard = d->lock();
    return d->config() ? d->config()->encryptionMode().toInt() : 0;
}

KEncryptionInfo* KDomainMgr::getEncryption() const
{
    const auto guard = d->lock();
    d->config();
    return d->encryption.get();
}

QString KDomainMgr::getUserDomainUrlFromCache(const QString& userId, const QString& service) const
{
    const auto guard = d->lock();
    QString url;
    if (KDomainConfigsMgr* configs = d->configsMgr())
        url = composeDomainUrl(configs->getUserDomainAddress(userId, service, {}));
    return url.isEmpty() ? getDomainUrl(service) : url;
}

QString KDomainMgr::parseKeyFromCookie(const QString& cookie, const QString& key) const
{
    for (const QString& part : cookie.split(';')) {
        if (part.startsWith(key))
            return part.section('=', 1);
    }
    return {};
}

void KDomainMgr::updateDomain(bool force, bool switchLocal)
{
    d->updateDomain(force, switchLocal);
}

void KDomainMgr::updateAccountDomain(const QString& userId, const QString& companyId, const QString& coaId,
                                     std::function<void()> finished)
{
    auto guard = d->lock();
    KDomainConfigsMgr* const configs = d->configsMgr();
    // Released first, because the callback may wait for a thread that needs an address.
    guard.unlock();
    if (configs)
        configs->updateAccountDomain(userId, companyId, coaId, std::move(finished));
    else if (finished)
        finished();
}

bool KDomainMgr::setCustomDomain(const QString& urls, const QString& contents, QString& cachePath)
{
    const auto guard = d->lock();
    return d->config() && d->config()->setCustomDomain(urls, contents, cachePath);
}

bool KDomainMgr::loadCustomDomainCache(const QString& urls)
{
    const auto guard = d->lock();
    return !d->config() || d->config()->loadCustomDomainCache(urls);
}

bool KDomainMgr::removeCustomDomainCache(const QString& urls)
{
    const auto guard = d->lock();
    if (KDomainConfigsMgr* configs = d->configsMgr()) {
        configs->removeAccountCustomDomainCache(urls);
        return true;
    }
    return d->config()->removeCustomDomainCache(urls);
}

void KDomainMgr::clearCustomDomain()
{
    const auto guard = d->lock();
    if (KDomainConfig* config = d->config())
        config->clearCustomDomain();
}

bool KDomainMgr::encryptHttpData(const QByteArray& host, const QByteArray& apiPath, const QByteArray& query,
                                 const QByteArray& method, const QByteArray& body, QString& algorithm,
                                 QString& encryptionParameters, QString& apiParameters,
                                 QString& encryptedBody) const
{
    QString usedHost, usedApiPath;
    return encryptHttpData(host, apiPath, query, method, body, algorithm, encryptionParameters, apiParameters,
                           encryptedBody, usedHost, usedApiPath);
}

bool KDomainMgr::encryptHttpData(const QByteArray& host, const QByteArray& apiPath, const QByteArray& query,
                                 const QByteArray& method, const QByteArray& body, QString& algorithm,
                                 QString& encryptionParameters, QString& apiParameters,
                                 QString& encryptedBody, QString& usedHost, QString& usedApiPath) const
{
    const auto guard = d->lock();
    if (!d->config())
        return false;
    usedHost = QString::fromUtf8(host);
    usedApiPath = QString::fromUtf8(apiPath);
    if (krt::kcmc::boolValue("V7EncryptRequest", "compatibilityMode"))
        moveFirstSegmentToHost(usedHost, usedApiPath);

    GatewayEnvelope envelope{algorithm, encryptionParameters, apiParameters, encryptedBody};
    const bool isEncrypted = d->config()->encryptForGateway(
        {usedHost.toUtf8(), usedApiPath.toUtf8(), query, method, body}, envelope);
    algorithm = envelope.algorithm;
    encryptionParameters = envelope.encryptionParameters;
    apiParameters = envelope.apiParameters;
    encryptedBody = envelope.encryptedBody;
    return isEncrypted;
}

bool KDomainMgr::decryptData(const QByteArray& data, QByteArray& plain) const
{
    const auto guard = d->lock();
    const auto& [key, iv] = corvane::requestKey();
    return d->existingConfig() && d->existingConfig()->hasMadeEnvelope() &&
           KAesEncrypt::aesDecryptCBCMode(key, iv, QString::fromUtf8(data), plain);
}

bool KDomainMgr::getPrivateKeys(QString& key, QString& initializationVector) const
{
    const auto guard = d->lock();
    if (!d->existingConfig() || !d->existingConfig()->hasMadeEnvelope())
        return false;
    key = corvane::requestKey().key;
    initializationVector = corvane::requestKey().iv;
    return true;
}

#include "moc_KDomainMgr.cpp"
