#include "plugins/services/KPluginQueryFlowRequest.h"

#include "platform/download/HttpAnswer.h"
#include "runtime/KxLoggerLite.h"

#include <QJsonDocument>

KPluginQueryFlowRequest::KPluginQueryFlowRequest(int serialNumber, const KPluginFlowRequestInfo& info)
    : KPluginHttpRequest(serialNumber, "queryFlow", info)
{}

QJsonObject KPluginQueryFlowRequest::body() const
{
    return commonBody();
}

void KPluginQueryFlowRequest::onExecFailed()
{
    m_state = NotSent;
}

void KPluginQueryFlowRequest::onTimeout()
{
    m_state = TimedOut;
}

void KPluginQueryFlowRequest::handleReply(const platform::HttpAnswer& answer)
{
    m_errorCode = answer.networkError;
    m_httpStatusCode = answer.statusCode();
    if (!answer.isGood()) {
        KxLoggerLite::writeWarning("kpluginmgr",
                                   QString("KPluginQueryFlowRequest::handleReply plugin(%1) qterr:%2 http:%3")
                                       .arg(pluginKey())
                                       .arg(m_errorCode)
                                       .arg(m_httpStatusCode));
        m_state = NetworkFailed;
        return;
    }
    const QJsonDocument document = QJsonDocument::fromJson(answer.body);
    if (!document.isObject()) {
        m_state = Unreadable;
        return;
    }
    // If the user waits for the plug-in, the download is allowed unless the service refuses it. Otherwise it
    // must be allowed explicitly.
    const QString pass = document["pass"].toVariant().toString();
    m_isAllowed = m_info.isManual ? pass != "0" : pass == "1";
    m_state = Answered;
    const QVariantMap package = document["info"].toObject().toVariantMap();
    m_packageUrl = package["url"].toString();
    m_pageSize = package["file_size"].toULongLong();
    m_modifyTime = package["last_modify_time"].toULongLong();
}

bool KPluginQueryFlowRequest::isAllowDownload() const
{
    KxLoggerLite::writeInfo(
        "kpluginmgr",
        QString("KPluginQueryFlowRequest::isAllowDownload plugin(%1) state: %2 allowDownload: %3")
            .arg(pluginKey())
            .arg(int(m_state))
            .arg(int(m_isAllowed)));
    return m_state != Answered || m_isAllowed;
}

#include "moc_KPluginQueryFlowRequest.cpp"
