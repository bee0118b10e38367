#include "net/KxBestDnsBindHelper.h"

#include "net/NetworkAddOn.h"
#include "platform/IpAddress.h"
#include "platform/krt/onlineparams.h"

#include <QCoreApplication>

KxBestDnsBindHelper* KxBestDnsBindHelper::Instance()
{
    static KxBestDnsBindHelper* const helper = new KxBestDnsBindHelper;
    return helper;
}

bool KxBestDnsBindHelper::isAddOnLoaded()
{
    static const bool isLoaded = networkaddon::load();
    return isLoaded;
}

void KxBestDnsBindHelper::setEnableDnsHook(bool enable)
{
    m_isEnabled = enable;
}

void KxBestDnsBindHelper::setDcInfo(QObject*) {}

void KxBestDnsBindHelper::start(const QString& key)
{
    if (!m_isEnabled || !isAddOnLoaded())
        return;
    networkaddon::call<decltype(StartBestDnsBind)>("StartBestDnsBind", key);
    initialize();
}

void KxBestDnsBindHelper::start(const QString& key, const QMap<QString, QStringList>& hosts)
{
    if (!isAddOnLoaded())
        return;
    networkaddon::call<decltype(StartSpecifyHostBestDnsBind)>("StartSpecifyHostBestDnsBind", key, hosts);
    initialize();
}

void KxBestDnsBindHelper::initialize()
{
    QVariant server;
    const bool isNamed = krt::onlineparams::getParam_extra("pc_httpdns", "ip", server);
    if (const QString address = server.toString(); isNamed && platform::isIpAddress(address))
        networkaddon::call<decltype(SetDnsServerIp)>("SetDnsServerIp", address);
    if (!m_isInitialized && QCoreApplication::instance())
        connect(QCoreApplication::instance(), &QCoreApplication::aboutToQuit, this,
                &KxBestDnsBindHelper::_onAboutQuit);
    m_isInitialized = true;
}

void KxBestDnsBindHelper::setPluginFolder(const QString& folder)
{
    if (isAddOnLoaded())
        networkaddon::call<decltype(KDnsPluginLoadFinished)>("KDnsPluginLoadFinished", folder);
}

void KxBestDnsBindHelper::switchToNextConnectivityIpAsync(const QString& host)
{
    if (isAddOnLoaded())
        networkaddon::call<decltype(SwitchToNextConnectivityIpAsync)>("SwitchToNextConnectivityIpAsync",
                                                                      host);
}

QString KxBestDnsBindHelper::switchToNextIp(const QString& host)
{
    QString address;
    if (isAddOnLoaded())
        networkaddon::call<decltype(SwitchToNextIp)>("SwitchToNextIp", host, address);
    return address;
}

void KxBestDnsBindHelper::_onAboutQuit()
{
    if (isAddOnLoaded())
        networkaddon::call<decltype(DnsBindQuit)>("DnsBindQuit");
}

#include "moc_KxBestDnsBindHelper.cpp"
