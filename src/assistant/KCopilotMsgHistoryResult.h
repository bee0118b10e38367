#pragma once

#include "assistant/CopilotIpc.h"
#include "platform/Export.h"

#include <QJsonObject>
#include <QList>

// One message of a session as it is shown. What is changed of its input or its bubble is in the reply.
class CORVANE_EXPORT KCopilotMsgHistoryBubble
{
public:
    explicit KCopilotMsgHistoryBubble(const QJsonObject& replyData);

    void setMessage(const QJsonObject& message) { m_message = message; }
    const QJsonObject& message() const { return m_message; }
    QJsonObject toReplyData();

    kcopilot::KCopilotIpcResult response;
    QJsonObject replyInput;
    QJsonObject replyBubble;

private:
    QJsonObject m_replyData;
    QJsonObject m_message; // as the service has sent it
};

// The service's answer to what was said in a session: parsed into messages, which the session may change, and
// made into the reply that whoever asked gets.
class CORVANE_EXPORT KCopilotMsgHistoryResult
{
public:
    KCopilotMsgHistoryResult() = default;
    explicit KCopilotMsgHistoryResult(const kcopilot::KCopilotIpcResult& result);

    QList<KCopilotMsgHistoryBubble>& bubbles() { return m_bubbles; }
    // The ones for the reply; unless set, those that were parsed.
    void setOutBubbles(const QList<KCopilotMsgHistoryBubble>& bubbles) { m_outBubbles = bubbles; }
    void setErrorCode(const QString& code);

    QVariantMap toVariantMap();

private:
    QJsonObject m_reply;
    QJsonObject m_replyData;
    QList<KCopilotMsgHistoryBubble> m_bubbles;
    QList<KCopilotMsgHistoryBubble> m_outBubbles;
};
