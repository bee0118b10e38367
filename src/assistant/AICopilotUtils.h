#pragma once

#include "assistant/CopilotTypes.h"

#include <QList>
#include <QVariantMap>

// What became of an operation on one of the assistant's sessions.
struct KCopilotStateRecord
{
    bool found = false;
    QString copilotId;
    QString data; // JSON
    QString errorCode;
    QString errorMsg;
    QString method;
};

// Tells the log and the data collection of it.
namespace AICopilotUtils {

void recordState(const QString& method, const QString& copilotId, const QVariantMap& parameters, bool found);
void recordSceneState(const QString& method, const QString& copilotId, bool found,
                      const QList<CopilotSession::SessionScene>& scenes);
QString scenesToJson(const QList<CopilotSession::SessionScene>& scenes);
void reportStateRecord(const KCopilotStateRecord& record);

} // namespace AICopilotUtils
