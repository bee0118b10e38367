#pragma once

#include "assistant/KCopilot.h"
#include "assistant/KCopilotClientProxy.h"

// A session with the assistant's service. The caller is notified of each part of a response, which contains
// what the service sends, and "bubble_id", which tells the host where to show it.
class Assistant final : public KCopilot
{
    Q_OBJECT

public:
    using KCopilot::KCopilot;

    // Sends "data" and "source" of the question to the service.
    void receiveQuestion(const QVariantMap& question, const CopilotNotify& target) override;
    // Stops a question. The caller isn't notified of it any more.
    void stopQuestion(const QVariantMap& question) override;
    // Asks the question that the bubble contains.
    void triggerBubble(const QString& bubble, const QVariantMap& parameters,
                       const CopilotNotify& target) override;
    void notifyEvent(const QString& eventName, const QVariantMap& parameters) override;
    void dispatchBubbleId(const QVariantMap& parameters) override;
    QVariantMap getIcon(const QStringList&, const QString&) override { return {}; }
    CopilotSession::SessionType getSessionType() override { return CopilotSession::UsualSession; }
    QList<CopilotSession::SessionScene> getSessionScene() override { return {{0, "Default"}}; }
    // Sets the quotation that the next question is about.
    void triggerQuote(const QString& quote) override;
    void clearQuote(const QString& quote) override;
    QVariantMap getAction(const QString&) override { return {}; }
    void registerQuoteNotify(const CopilotNotify& target) override { m_quoteNotify = target; }

private Q_SLOTS:
    void onAnswer(const QString& taskId, const kcopilot::KCopilotIpcResult& result);

private:
    struct Question
    {
        CopilotNotify target;
        QString bubbleId;
    };

    void setQuote(const QString& quote);

    KCopilotClientProxy m_service;
    QMap<QString, Question> m_questions; // keyed by task ID
    QString m_nextBubbleId;
    QString m_quote;
    CopilotNotify m_quoteNotify;
};
