#pragma once

#include "platform/Export.h"

#include <QJsonValue>
#include <QObject>

#include <memory>

// Calls the assistant's service for one page or session, through a channel of its own that the first call
// opens. Each call answers a task's id at once, an empty one when the service doesn't take it; the task's
// answers come to the receiver's member of that name, see CopilotIpc.h. GUI thread.
class CORVANE_EXPORT KCopilotClientProxy : public QObject
{
    Q_OBJECT

public:
    explicit KCopilotClientProxy(QObject* parent = nullptr);
    ~KCopilotClientProxy() override;

    QString asyncCall(const QString& method, QGenericArgument argument, QObject* receiver,
                      const QString& member);

    // The data is text that the service understands; so is what it answers.
    QString getGuideContent(const QString& data, QObject* receiver, const QString& member,
                            const QString& source, const QJsonValue& ext);
    QString getPromptTplList(const QString& data, QObject* receiver, const QString& member,
                             const QString& source, const QJsonValue& ext);
    QString getGuessTplList(const QString& data, QObject* receiver, const QString& member,
                            const QString& source, const QJsonValue& ext);
    QString getChatSession(const QString& data, QObject* receiver, const QString& member,
                           const QString& source, const QJsonValue& ext);
    QString sendCompletionMsg(const QString& data, QObject* receiver, const QString& member,
                              const QString& source, const QJsonValue& ext);
    QString chatMsgComment(const QString& data, QObject* receiver, const QString& member,
                           const QString& source, const QJsonValue& ext);

private:
    QString callService(const char* action, const QString& data, QObject* receiver, const QString& member,
                        const QString& source, const QJsonValue& ext);

    class KCopilotClientProxyPrivate;
    const std::unique_ptr<KCopilotClientProxyPrivate> d;
};
