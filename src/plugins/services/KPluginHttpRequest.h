#pragma once

#include "platform/Export.h"

#include "plugins/services/KPluginFlowRequestInfo.h"

#include <QJsonObject>
#include <QObject>

namespace platform {
struct HttpAnswer;
}

// One question to the service that spreads downloads of plug-ins over time. The controller sends it.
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
    // Empty when there is nothing to send.
    virtual QJsonObject body() const = 0;

    virtual void onExecFailed() = 0;
    virtual void onTimeout() = 0;
    virtual void handleReply(const platform::HttpAnswer& answer) = 0;

Q_SIGNALS:
    // Once, however it ended.
    void completed();

protected:
    // What both kinds of question say. Who the user and the machine are travels only over https, and only
    // once the user has agreed.
    QJsonObject commonBody() const;

    const KPluginFlowRequestInfo m_info;

private:
    const int m_serialNumber;
    const QString m_name;
};

// Whether the service is spoken to over https. The user's settings say so unless they say otherwise.
bool isFlowControlSecure();
