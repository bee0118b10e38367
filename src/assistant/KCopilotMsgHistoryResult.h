#pragma once

#include "assistant/CopilotIpc.h"
#include "platform/Export.h"

#include <QJsonObject>
#include <QList>

// One message of a session in the form in which it is shown. Changes to its input or its bubble are included
// in the reply.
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
    QJsonObject m_message; // as received from the service
};

// The service's response with a session's messages. The session can change the messages before they are
// converted to the reply for the caller.
class CORVANE_EXPORT KCopilotMsgHistoryResult
{
public:
    KCopilotMsgHistoryResult() = default;
    explicit KCopilotMsgHistoryResult(const kcopilot::KCopilotIpcResult& result);

    QList<KCopilotMsgHistoryBubble>& bubbles() { return m_bubbles; }
    // Sets the messages for the reply. By default, these are the ones in the response.
    void setOutBubbles(const QList<KCopilotMsgHistoryBubble>& bubbles) { m_outBubbles = bubbles; }
    void setErrorCode(const QString& code);

    QVariantMap toVariantMap();

private:
    QJsonObject m_reply;
    QJsonObject m_replyData;
    QList<KCopilotMsgHistoryBubble> m_bubbles;
    QList<KCopilotMsgHistoryBubble> m_outBubbles;
};
