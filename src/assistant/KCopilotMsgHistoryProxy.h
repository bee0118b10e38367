#pragma once

#include "assistant/CopilotChannel.h"
#include "platform/Export.h"

#include <QObject>

// Requests a session's messages from the assistant's service, like KCopilotClientProxy. GUI thread only.
class CORVANE_EXPORT KCopilotMsgHistoryProxy : public QObject
{
    Q_OBJECT

public:
    explicit KCopilotMsgHistoryProxy(QObject* parent = nullptr);
    ~KCopilotMsgHistoryProxy() override;

    QString getSessMsgHistory(const QJsonObject& data, QObject* receiver, const QString& member,
                              const QString& source, const QJsonObject& ext);

private:
    CopilotChannel m_channel{&KCopilotClientModule::createMsgHistoryChannel};
};
