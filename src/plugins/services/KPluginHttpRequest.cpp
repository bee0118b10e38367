#include "plugins/services/KPluginHttpRequest.h"

#include "plugins/instance/PluginSettings.h"
#include "services/telemetry/KDcInfoCDetail.h"
#include "services/telemetry/PrivacyProtocol.h"

KPluginHttpRequest::KPluginHttpRequest(int serialNumber, const QString& name,
                                       const KPluginFlowRequestInfo& info)
    : m_info(info)
    , m_serialNumber(serialNumber)
    , m_name(name)
{}

KPluginHttpRequest::~KPluginHttpRequest() = default;

QJsonObject KPluginHttpRequest::commonBody() const
{
    QJsonObject body{{"app_name", "vek_plugin"},
                     {"flow_type", m_info.isManual ? "manual" : "auto"},
                     {"user_type", m_info.userTypes.join(',')},
                     {"old_res", m_info.hasOldPlugin ? "1" : "0"},
                     {"client_ver", KDcInfoCDetail::getVersion()},
                     {"client_dist", KDcInfoCDetail::getMC()},
                     {"res_name", m_info.name},
                     {"res_ver", m_info.version},
                     {"res_host", m_info.host},
                     {"res_mode", m_info.mode},
                     {"res_url", m_info.packageUrl}};
    if (!m_info.packageSize.isEmpty())
        body["res_size"] = m_info.packageSize;
    if (!m_info.diffVersion.isEmpty())
        body["res_diffver"] = m_info.diffVersion;
    if (isFlowControlSecure()) {
        const bool isAccepted = isPrivacyProtocolAccepted();
        const KDcInfoCDetail::ReportedIdentifiers who = KDcInfoCDetail::reportedIdentifiers(isAccepted);
        body["did"] = who.uuid;
        body["hdid"] = who.hdid;
        body["hdid3"] = who.hdid3;
        body["aid"] = isAccepted ? m_info.accountId : QString();
    }
    return body;
}

bool isFlowControlSecure()
{
    static const bool isSecure = pluginSettings().value("https_open_v5", "true").toString() == "true";
    return isSecure;
}

#include "moc_KPluginHttpRequest.cpp"
