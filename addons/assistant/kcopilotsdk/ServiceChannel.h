#pragma once

#include "assistant/CopilotIpc.h"

#include <QObject>

namespace platform {
class HttpRequest;
}

// Speaks to the assistant's service over https: a request for each call, and an answer for each line that
// comes back. Deleting it ends them all.
class ServiceChannel : public QObject, public kcopilot::IChannel
{
    Q_OBJECT

public:
    explicit ServiceChannel(const QString& url)
        : m_url(url)
    {}

    // The methods are "copilotIpcCall", which takes a KCopilotIpcArg, and "getSessMsgHistory", which takes a
    // QVariantMap with its "data" as an object.
    QString asyncCall(const QString& method, QGenericArgument argument, QObject* receiver,
                      const QString& member) override;

private:
    class Task;

    QString send(const QString& action, const QVariantMap& arguments, QObject* receiver,
                 const QString& member);
    void takePoint();

    const QString m_url;
};

// For people; empty when there is no such error.
QString errorMessage(const QString& code);
