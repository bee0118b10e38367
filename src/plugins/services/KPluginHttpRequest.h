#pragma once

#include "platform/Export.h"

#include "plugins/services/KPluginFlowRequestInfo.h"

#include <QJsonObject>
#include <QObject>

namespace platform {
struct HttpAnswer;
}

// A request to the service that spreads downloads of plug-ins over time. Sent by KPluginNetFlowController.
class CORVANE_EXPORT KPluginHttpRequest : public QObject
{
    Q_OBJECT

public:
    KPluginHttpRequest(int serialNumber, const QString& name, const KPluginFlowRequestInfo& info);
    ~KPluginHttpRequest() override;

    int serialNumber() const { return m_serialNumber; }
    QString name() const { return m_name; }
    // Returns whether the user waits for the plug-in.
    bool isManual() const { return m_info.isManual; }
    // Returns name and version, for the log.
    QString pluginKey() const { return m_info.name + '_' + m_info.version; }
    // Returns the request's content, or an empty object if it can't be sent.
    virtual QJsonObject body() const = 0;

    virtual void onExecFailed() = 0;
    virtual void onTimeout() = 0;
    virtual void handleReply(const platform::HttpAnswer& answer) = 0;

Q_SIGNALS:
    // Emitted once, when the request has succeeded or failed.
    void completed();

protected:
    // Returns the fields that all requests contain. The IDs of user and machine are included only if the
    // connection uses HTTPS and the user has agreed.
    QJsonObject commonBody() const;

    const KPluginFlowRequestInfo m_info;

private:
    const int m_serialNumber;
    const QString m_name;
};

// Returns whether requests to the service use HTTPS. This is the default; the user's settings can disable it.
bool isFlowControlSecure();
