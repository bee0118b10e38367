#include "plugins/services/kpluginurlutil.h"

#include "platform/krt/info.h"
#include "platform/krt/kcmc.h"
#include "platform/krt/product.h"
#include "plugins/instance/PluginSettings.h"
#include "plugins/services/kpluginplatformutil.h"
#include "services/domains/KDomainMgr.h"
#include "services/domains/ServiceDomains.h"

#include <map>
#include <mutex>

namespace kpluginurlutil {

namespace {

using corvane::domainUrl;
using kpluginplatformutil::projectKey;

// Returns the stored value, or the result of compute, which is then stored. compute is called without the
// lock, because the domain manager has its own.
template<typename Compute>
QString kept(const char* name, bool refresh, Compute compute)
{
    static std::mutex mutex;
    static std::map<std::string, QString> values;
    {
        const std::lock_guard lock(mutex);
        const auto found = values.find(name);
        if (found != values.end() && !refresh)
            return found->second;
    }
    const QString value = compute();
    const std::lock_guard lock(mutex);
    return refresh ? values[name] = value : values.try_emplace(name, value).first->second;
}

// Returns the value in the user's settings, or the default.
QString chosen(const char* key, const QString& defaultValue)
{
    return pluginSettings("channelV3").value(key, defaultValue).toString();
}

QString userDomainUrl(const QString& userKey, const char* service)
{
    const KDomainMgr* const domains = corvane::domainMgr();
    return domains ? domains->getUserDomainUrlFromCache(userKey, service) : QString();
}

QString hostForm(const QString& url)
{
    return QUrl(url).toDisplayString(QUrl::RemoveScheme).remove("//");
}

QString baseUri(bool refresh)
{
    return kept("baseUri", refresh, [] {
        return chosen(
            "baseUri",
            QString("/api/%1/plugins/%2/%3/").arg("v3", projectKey(), krt::product::distribNumber()));
    });
}

struct ChannelDomain
{
    const char* service;
    const char* key;
};
constexpr ChannelDomain Master{"plugincdn", "masterDomain"};
constexpr ChannelDomain Slave1{"plugincdn1", "slaveDomain1"};
constexpr ChannelDomain Slave2{"plugincdn2", "slaveDomain2"};
constexpr ChannelDomain Slave3{"plugincdn3", "slaveDomain3"};

QString channelDomain(const ChannelDomain& domain, bool refresh)
{
    return kept(domain.service, refresh,
                [&domain] { return chosen(domain.key, hostForm(domainUrl(domain.service))); });
}

QString channelDomain(const ChannelDomain& domain, const QString& userKey)
{
    return userKey.isEmpty() ? QString()
                             : chosen(domain.key, hostForm(userDomainUrl(userKey, domain.service)));
}

QString packageDomain(const char* service, bool refresh)
{
    return kept(service, refresh, [service] { return hostForm(domainUrl(service)); });
}

} // namespace

QString probeUrlPath(bool refresh)
{
    return baseUri(refresh) + "ver";
}

QUrl idsUrl(bool refresh)
{
    const QString base = baseUri(refresh);
    return kept("idsUrl", refresh,
                [&base] { return chosen("idsUrl", domainUrl("divive_kplugin_api")) + base + "ids"; });
}

QUrl flowControlQueryUrl(bool refresh)
{
    return kept("flowControlQueryUrl", refresh,
                [] { return domainUrl("divive_kflow_api") + "/api/" + projectKey() + "/v2/ask"; });
}

QUrl flowControlReportUrl(bool refresh)
{
    return kept("flowControlReportUrl", refresh,
                [] { return domainUrl("divive_kflowrt_api") + "/api/" + projectKey() + "/v2/report"; });
}

QUrl idlePolicyUrl(bool refresh)
{
    return kept("idlePolicyUrl", refresh, [] {
        return domainUrl("pluginidle") +
               QString("/kflow/idle/%1/v2/plugin/%2/idle.jsx").arg(projectKey(), krt::info::version());
    });
}

QString channelCdnMasterDomain(bool refresh)
{
    return channelDomain(Master, refresh);
}

QString channelCdnSlaveDomain1(bool refresh)
{
    return channelDomain(Slave1, refresh);
}

QString channelCdnSlaveDomain2(bool refresh)
{
    return channelDomain(Slave2, refresh);
}

QString channelCdnSlaveDomain3(bool refresh)
{
    return channelDomain(Slave3, refresh);
}

bool isPluginForceHttps()
{
    static const bool isForced = krt::kcmc::support("PluginPlatformV1UseHttps") &&
                                 pluginSettings().value("forceHttps", "false").toString() == "true";
    return isForced;
}

QString pluginPackageMasterDomain(bool refresh)
{
    return packageDomain("pluginpackagecdn", refresh);
}

QString pluginPackageCdnDomain1(bool refresh)
{
    return packageDomain("pluginpackagecdn1", refresh);
}

QString pluginPackageCdnDomain2(bool refresh)
{
    return packageDomain("pluginpackagecdn2", refresh);
}

QString pluginPackageCdnDomain3(bool refresh)
{
    return packageDomain("pluginpackagecdn3", refresh);
}

QUrl idsUrlFromCache(const QString& userKey)
{
    if (userKey.isEmpty())
        return {};
    return chosen("idsUrl", userDomainUrl(userKey, "divive_kplugin_api")) + baseUri(false) + "ids";
}

QString channelCdnMasterDomainFromCache(const QString& userKey)
{
    return channelDomain(Master, userKey);
}

QString channelCdnSlaveDomain1FromCache(const QString& userKey)
{
    return channelDomain(Slave1, userKey);
}

QString channelCdnSlaveDomain2FromCache(const QString& userKey)
{
    return channelDomain(Slave2, userKey);
}

QString channelCdnSlaveDomain3FromCache(const QString& userKey)
{
    return channelDomain(Slave3, userKey);
}

} // namespace kpluginurlutil
