#pragma once

#include "assistant/KCopilot.h"
#include "assistant/KCopilotClientProxy.h"

// A session that asks the assistant's service. Who asks is told each part of the answer: what the service
// sends, and "bubble_id", where the host shows it.
class Assistant final : public KCopilot
{
    Q_OBJECT

public:
    using KCopilot::KCopilot;

    // "data" and "source" go to the service.
    void receiveQuestion(const QVariantMap& question, const CopilotNotify& target) override;
    // Whoever asked hears no more of it.
    void stopQuestion(const QVariantMap& question) override;
    // Asks what the bubble says.
    void triggerBubble(const QString& bubble, const QVariantMap& parameters,
                       const CopilotNotify& target) override;
    void notifyEvent(const QString& eventName, const QVariantMap& parameters) override;
    void dispatchBubbleId(const QVariantMap& parameters) override;
    QVariantMap getIcon(const QStringList&, const QString&) override { return {}; }
    CopilotSession::SessionType getSessionType() override { return CopilotSession::UsualSession; }
    QList<CopilotSession::SessionScene> getSessionScene() override { return {{0, "Default"}}; }
    // A piece of the text that the next question is about.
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
    QMap<QString, Question> m_questions; // by task
    QString m_nextBubbleId;
    QString m_quote;
    CopilotNotify m_quoteNotify;
};
