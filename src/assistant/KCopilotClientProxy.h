#pragma once

#include "platform/Export.h"

#include <QJsonValue>
#include <QObject>

#include <memory>

// Calls the assistant's service for one page or session, through its own channel, which the first call opens.
// Each call returns a task's ID immediately, or an empty string if the service doesn't accept it. The task's
// responses are passed to the receiver's member with the given name, see CopilotIpc.h. GUI thread only.
class CORVANE_EXPORT KCopilotClientProxy : public QObject
{
    Q_OBJECT

public:
    explicit KCopilotClientProxy(QObject* parent = nullptr);
    ~KCopilotClientProxy() override;

    QString asyncCall(const QString& method, QGenericArgument argument, QObject* receiver,
                      const QString& member);

    // Requests the guide's content. `data` and the response are strings in a format of the service.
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
