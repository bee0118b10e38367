#include "assistant/KCopilotMsgHistoryProxy.h"

#include "assistant/CopilotIpc.h"

#include <QJsonObject>

KCopilotMsgHistoryProxy::KCopilotMsgHistoryProxy(QObject* parent)
    : QObject(parent)
{}

KCopilotMsgHistoryProxy::~KCopilotMsgHistoryProxy() = default;

QString KCopilotMsgHistoryProxy::getSessMsgHistory(const QJsonObject& data, QObject* receiver,
                                                   const QString& member, const QString& source,
                                                   const QJsonObject& ext)
{
    kcopilot::IChannel* const channel = m_channel.get();
    const QVariantMap question{{"data", data}, {"source", source}, {"ext", ext}};
    return channel ? channel->asyncCall("getSessMsgHistory", Q_ARG(QVariantMap, question), receiver, member)
                   : QString();
}

#include "moc_KCopilotMsgHistoryProxy.cpp"
