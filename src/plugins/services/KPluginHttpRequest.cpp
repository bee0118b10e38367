#include "plugins/services/KPluginHttpRequest.h"

#include "plugins/instance/PluginSettings.h"
#include "plugins/services/KPluginFlowRequestInfo.h"
#include "services/telemetry/KDcInfoCDetail.h"
#include "services/telemetry/PrivacyProtocol.h"

KPluginHttpRequest::KPluginHttpRequest(int serialNumber, const QString& name)
    : m_serialNumber(serialNumber)
    , m_name(name)
{}

KPluginHttpRequest::~KPluginHttpRequest() = default;

QJsonObject KPluginHttpRequest::commonBody(const KPluginFlowRequestInfo& info)
{
    QJsonObject body{{"app_name", "vek_plugin"},
                     {"flow_type", info.isManual ? "manual" : "auto"},
                     {"user_type", info.userTypes.join(',')},
                     {"old_res", info.hasOldPlugin ? "1" : "0"},
                     {"client_ver", KDcInfoCDetail::getVersion()},
                     {"client_dist", KDcInfoCDetail::getMC()},
                     {"res_name", info.name},
                     {"res_ver", info.version},
                     {"res_host", info.host},
                     {"res_mode", info.mode},
                     {"res_url", info.packageUrl}};
    if (!info.packageSize.isEmpty())
        body["res_size"] = info.packageSize;
    if (!info.diffVersion.isEmpty())
        body["res_diffver"] = info.diffVersion;
    if (isFlowControlSecure()) {
        const bool isAccepted = isPrivacyProtocolAccepted();
        const KDcInfoCDetail::ReportedIdentifiers who = KDcInfoCDetail::reportedIdentifiers(isAccepted);
        body["did"] = who.uuid;
        body["hdid"] = who.hdid;
        body["hdid3"] = who.hdid3;
        body["aid"] = isAccepted ? info.accountId : QString();
    }
    return body;
}

bool isFlowControlSecure()
{
    static const bool isSecure = pluginSettings().value("https_open_v5", "true").toString() == "true";
    return isSecure;
}

#include "moc_KPluginHttpRequest.cpp"
