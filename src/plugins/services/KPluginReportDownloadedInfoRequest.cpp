#include "plugins/services/KPluginReportDownloadedInfoRequest.h"

#include "platform/download/HttpAnswer.h"
#include "runtime/KxLoggerLite.h"

KPluginReportDownloadedInfoRequest::KPluginReportDownloadedInfoRequest(int serialNumber,
                                                                       const KPluginFlowRequestInfo& info,
                                                                       bool isSucceeded, qint64 size)
    : KPluginHttpRequest(serialNumber, "reportDownInfo", info)
    , m_isSucceeded(isSucceeded)
    , m_size(size)
{}

QJsonObject KPluginReportDownloadedInfoRequest::body() const
{
    if (m_info.packageUrl.isEmpty())
        return {};
    QJsonObject body = commonBody();
    body.remove("res_size"); // replaced by the size that was downloaded
    body["size"] = m_size;
    body["status"] = m_isSucceeded ? "success" : "failed";
    return body;
}

void KPluginReportDownloadedInfoRequest::onExecFailed()
{
    deleteLater();
}

void KPluginReportDownloadedInfoRequest::onTimeout()
{
    deleteLater();
}

void KPluginReportDownloadedInfoRequest::handleReply(const platform::HttpAnswer& answer)
{
    if (!answer.isGood())
        KxLoggerLite::writeWarning(
            "kpluginmgr",
            QString("KPluginReportDownloadedInfoRequest::handleReply plugin(%1) qterr:%2 http:%3")
                .arg(pluginKey())
                .arg(answer.networkError)
                .arg(answer.statusCode()));
    deleteLater();
}

#include "moc_KPluginReportDownloadedInfoRequest.cpp"
