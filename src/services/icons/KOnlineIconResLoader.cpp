#include "services/icons/KOnlineIconResLoader.h"

#include "net/INetworkManager.h"
#include "net/NetworkAddOn.h"
#include "net/NetworkMonitorWinImpl.h"
#include "services/icons/KOnlineIcomDefaultDomain.h"
#include "services/icons/KOnlineIconGetter.h"
#include "services/icons/OnlineIconNames.h"

#include <QCryptographicHash>

KOnlineIconResLoader::KOnlineIconResLoader(const QString& cacheDir)
    : m_cacheDir(cacheDir)
    , m_domain(std::make_unique<KOnlineIcomDefaultDomain>())
{
    if (!networkaddon::load())
        return;
    INetworkManager* manager = nullptr;
    const QString none;
    networkaddon::call<decltype(createNetworkManager)>("createNetworkManager", none, none, none, none,
                                                       manager);
    m_network.reset(manager);
    if (m_network)
        m_network->setDownloadFinishedCallback(
            this, [this](INetworkDownloadReply* reply) { Q_EMIT notifyDownloadFinished(reply); });
}

KOnlineIconResLoader::~KOnlineIconResLoader()
{
    // Deleted first, so that the getters below aren't called any more.
    m_network.reset();
    qDeleteAll(m_getters);
}

void KOnlineIconResLoader::load(const QString& names, QObject* receiver, const Callback& callback)
{
    KOnlineIconGetter* const file = getter(names);
    if (!file->checkCacheValidate())
        watchNetwork();
    file->addCallback(receiver, callback);
}

// One monitor serves all files, because each uses a socket.
void KOnlineIconResLoader::watchNetwork()
{
    if (m_monitor)
        return;
    m_monitor = NetworkMonitorWinImpl::createNetworkMonitor([this](bool isOnline) {
        if (isOnline)
            Q_EMIT networkRecovered();
    });
    m_monitor->listenNetworkRecover();
}

bool KOnlineIconResLoader::isCacheValid(const QString& names)
{
    return getter(names)->checkCacheValidate();
}

QString KOnlineIconResLoader::addressOf(const QString& name) const
{
    if (OnlineIconNames::isWebAddress(name))
        return name;
    return m_domain->host() + m_domain->basePath() + m_domain->subPath() + '/' +
           OnlineIconNames::fileName(name);
}

QString KOnlineIconResLoader::cacheKey(const QString& names) const
{
    QStringList keys;
    for (const QString& name : names.split(';')) {
        keys << QCryptographicHash::hash(addressOf(name).toUtf8(), QCryptographicHash::Md5).toHex();
    }
    return keys.join(';');
}

KOnlineIconGetter* KOnlineIconResLoader::getter(const QString& names)
{
    const QString key = cacheKey(names);
    KOnlineIconGetter*& getter = m_getters[key];
    if (!getter) {
        getter = new KOnlineIconGetter(key, addressOf(names), m_cacheDir, *m_domain, m_network.get());
        connect(this, &KOnlineIconResLoader::notifyDownloadFinished, getter,
                &KOnlineIconGetter::onDownloadFinished);
        connect(this, &KOnlineIconResLoader::networkRecovered, getter, &KOnlineIconGetter::retry);
    }
    return getter;
}

#include "moc_KOnlineIconResLoader.cpp"
