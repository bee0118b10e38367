#include "plugins/services/KPluginCDNSlave.h"

#include "platform/krt/kcmc.h"
#include "plugins/instance/PluginSettings.h"
#include "plugins/services/kpluginurlutil.h"

namespace {

constexpr uint Delay = 100; // in milliseconds

QStringList serversOfLists()
{
    if (!krt::kcmc::support("PluginCdnChinaDomain"))
        return {krt::kcmc::value("PluginLists", "DefaultDomain")};
    const QString main = kpluginurlutil::pluginPackageMasterDomain(false);
    if (krt::kcmc::value("PluginPlatformProductName", "value") == "vek_intl")
        return {main};
    return {main, kpluginurlutil::pluginPackageCdnDomain1(false),
            kpluginurlutil::pluginPackageCdnDomain2(false), kpluginurlutil::pluginPackageCdnDomain3(false)};
}

} // namespace

KPluginCDNSlave::KPluginCDNSlave()
    : KPluginCDNSlave(serversOfLists(), 2)
{}

KPluginCDNSlave::KPluginCDNSlave(const QStringList& domains, int triesOfMain)
{
    for (const QString& domain : domains) {
        const int tries = m_domains.empty() ? triesOfMain : 1;
        m_domains.push_back({domain, int(m_domains.size()), tries, tries, Delay});
    }
    m_timer.setSingleShot(true);
    connect(&m_timer, &QTimer::timeout, this, &KPluginCDNSlave::onTimeOut);
}

void KPluginCDNSlave::setScheme(const QString& scheme)
{
    m_scheme = scheme;
}

void KPluginCDNSlave::setMainUrl(const QString& domain)
{
    if (!domain.isEmpty())
        m_domains.front().domain = domain;
}

void KPluginCDNSlave::setMainDelayTime(uint milliseconds)
{
    m_domains.front().delay = milliseconds;
}

void KPluginCDNSlave::reset()
{
    m_firstTry = true;
    m_currentIndex = 0;
    for (DomainItem& item : m_domains)
        item.remaining = item.total;
}

bool KPluginCDNSlave::isInside() const
{
    return m_currentIndex < m_domains.size();
}

bool KPluginCDNSlave::isExhausted() const
{
    return m_currentIndex + 1 == m_domains.size() && m_domains.back().remaining == 0;
}

bool KPluginCDNSlave::isUsable() const
{
    return isInside() && !isExhausted();
}

void KPluginCDNSlave::go()
{
    if (isUsable())
        m_timer.start(m_firstTry ? 0 : int(m_domains[m_currentIndex].delay));
}

void KPluginCDNSlave::setToUnusable()
{
    m_currentIndex = m_domains.size();
}

void KPluginCDNSlave::skipToNextDomain()
{
    if (isUsable())
        ++m_currentIndex;
}

void KPluginCDNSlave::onTimeOut()
{
    Q_EMIT timeFinished(getUrl());
}

QString KPluginCDNSlave::getUrl()
{
    if (!isUsable())
        return {};
    if (m_domains[m_currentIndex].remaining == 0)
        ++m_currentIndex;
    DomainItem& item = m_domains[m_currentIndex];
    --item.remaining;
    m_firstTry = false;
    return m_scheme + "://" + item.domain;
}

int KPluginCDNSlave::currentIndex() const
{
    return isInside() ? int(m_currentIndex) : -1;
}

QString KPluginCDNSlave::getCurrentDomainLevel() const
{
    static const QStringList names{"Url_Main", "Url_Second", "Url_Third", "Url_Fourth"};
    return isInside() ? names.value(m_domains[m_currentIndex].level) : QString("Url_Invalid");
}

int KPluginCDNSlave::getCurrentDomainRetryCount() const
{
    if (!isInside())
        return -1;
    const DomainItem& item = m_domains[m_currentIndex];
    return item.total - item.remaining - 1;
}

bool KPluginCDNSlave::getSwitchStatus(const QString& key)
{
    return pluginSettings().value(key, false).toBool();
}

#include "moc_KPluginCDNSlave.cpp"
