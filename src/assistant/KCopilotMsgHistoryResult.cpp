#include "assistant/KCopilotMsgHistoryResult.h"

#include "runtime/JsonHelper.h"

#include <QJsonArray>

namespace {

constexpr char Messages[] = "msg_list";
constexpr char BubbleInformation[] = "ext_bubble_info";
constexpr char ReplyData[] = "reply_data";

} // namespace

KCopilotMsgHistoryBubble::KCopilotMsgHistoryBubble(const QJsonObject& replyData)
    : replyInput(replyData["reply_input"].toObject())
    , replyBubble(replyData["reply_bubble"].toObject())
    , m_replyData(replyData)
{}

QJsonObject KCopilotMsgHistoryBubble::toReplyData()
{
    m_replyData["reply_input"] = replyInput;
    m_replyData["reply_bubble"] = replyBubble;
    m_replyData["response_data"] = QJsonObject::fromVariantMap(response.values);
    return m_replyData;
}

KCopilotMsgHistoryResult::KCopilotMsgHistoryResult(const kcopilot::KCopilotIpcResult& result)
{
    const QString errorCode = result.values["error_code"].toString();
    if (!errorCode.isEmpty()) {
        m_reply = {{"error_code", errorCode}, {"error_message", result.values["error_message"].toString()}};
        return;
    }
    m_replyData = JsonHelper::convertStringToQJson(result.values["data"].toString());
    for (const QJsonValue& element : m_replyData.take(Messages).toArray()) {
        const QJsonObject message = element.toObject();
        KCopilotMsgHistoryBubble bubble(message[BubbleInformation].toObject()[ReplyData].toObject());
        bubble.setMessage(message);
        m_bubbles << bubble;
    }
    m_outBubbles = m_bubbles;
}

void KCopilotMsgHistoryResult::setErrorCode(const QString& code)
{
    m_reply["error_code"] = code;
}

QVariantMap KCopilotMsgHistoryResult::toVariantMap()
{
    QJsonArray messages;
    for (KCopilotMsgHistoryBubble& bubble : m_outBubbles) {
        QJsonObject message = bubble.message();
        QJsonObject information = message[BubbleInformation].toObject();
        information[ReplyData] = bubble.toReplyData();
        message[BubbleInformation] = information;
        messages << message;
    }
    m_replyData[Messages] = messages;
    m_reply["data"] = m_replyData;
    return m_reply.toVariantMap();
}
