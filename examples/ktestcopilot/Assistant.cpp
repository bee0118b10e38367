/*
 * Passes questions to the assistant's service and its answers back to whoever asked. The task ID
 * from the service ties them together: receiveQuestion() stores the target and bubble under it,
 * and onAnswer() finds them there for each part. Once the entry is removed, by the last part or by
 * stopQuestion(), further parts are dropped.
 */
#include "Assistant.h"

#include "runtime/JsonHelper.h"

void Assistant::receiveQuestion(const QVariantMap& question, const CopilotNotify& target)
{
    QJsonObject data = JsonHelper::convertStringToQJson(question["data"].toString());
    // The quotation replaces a "document" in the question's data. It stays set for later questions
    // until it is changed or cleared.
    if (!m_quote.isEmpty())
        data["document"] = m_quote;
    const QString taskId =
        m_service.sendCompletionMsg(JsonHelper::convertQJsonToString(data), this, "onAnswer",
                                    question["source"].toString(), QJsonObject());
    // Takes the ID even if the service refuses the question, so that it can't end up on the next
    // one.
    const QString given = std::exchange(m_nextBubbleId, {});
    const QVariantMap refusal{{"error_code", "no_service"}, {"msg_finished", true}};
    if (taskId.isEmpty())
        corvane::notify(target, Q_ARG(QVariantMap, refusal));
    else
        m_questions.insert(taskId, {target, given.isEmpty() ? createBubbleId() : given});
}

void Assistant::onAnswer(const QString& taskId, const kcopilot::KCopilotIpcResult& result)
{
    if (!m_questions.contains(taskId))
        return;
    // A copy, because the entry may be removed before the target is notified.
    const Question question = m_questions[taskId];
    if (result.values["msg_finished"].toBool())
        m_questions.remove(taskId);
    QVariantMap answer = result.values;
    answer["task_id"] = taskId;
    answer["bubble_id"] = question.bubbleId;
    corvane::notify(question.target, Q_ARG(QVariantMap, answer));
}

void Assistant::stopQuestion(const QVariantMap& question)
{
    m_questions.remove(question["task_id"].toString());
}

void Assistant::triggerBubble(const QString& bubble, const QVariantMap& parameters,
                              const CopilotNotify& target)
{
    QJsonObject data = JsonHelper::convertStringToQJson(parameters["data"].toString());
    data["question"] = bubble;
    QVariantMap question = parameters;
    question["data"] = JsonHelper::convertQJsonToString(data);
    receiveQuestion(question, target);
}

void Assistant::notifyEvent(const QString& eventName, const QVariantMap& parameters)
{
    responseEventNotify(eventName, parameters);
}

void Assistant::dispatchBubbleId(const QVariantMap& parameters)
{
    m_nextBubbleId = parameters["bubble_id"].toString();
}

void Assistant::triggerQuote(const QString& quote)
{
    setQuote(quote);
}

void Assistant::clearQuote(const QString& quote)
{
    // An empty quote clears whatever is set. Another one clears only itself, so a late call can't
    // remove a newer quotation.
    if (quote.isEmpty() || quote == m_quote)
        setQuote({});
}

void Assistant::setQuote(const QString& quote)
{
    m_quote = quote;
    corvane::notify(m_quoteNotify, Q_ARG(QString, quote));
}

#include "moc_Assistant.cpp"
