#pragma once

#include "assistant/CopilotIpc.h"

#include <QObject>

namespace platform {
class HttpRequest;
}

// Connects to the assistant's service over https. Each call is a request, and each line of the reply is one
// result. Deleting the channel cancels all requests.
class ServiceChannel : public QObject, public kcopilot::IChannel
{
    Q_OBJECT

public:
    explicit ServiceChannel(const QString& url)
        : m_url(url)
    {}

    // Calls a method of the service: "copilotIpcCall", which takes a KCopilotIpcArg, or "getSessMsgHistory",
    // which takes a QVariantMap whose "data" is an object.
    QString asyncCall(const QString& method, QGenericArgument argument, QObject* receiver,
                      const QString& member) override;

private:
    class Task;

    QString send(const QString& action, const QVariantMap& arguments, QObject* receiver,
                 const QString& member);
    void takePoint();

    const QString m_url;
};

// Returns the message for the user, or an empty string if `code` is unknown.
QString errorMessage(const QString& code);
