#pragma once

#include "assistant/CopilotTypes.h"

#include <QList>
#include <QVariantMap>

// The result of an operation on one of the assistant's sessions.
struct KCopilotStateRecord
{
    bool found = false;
    QString copilotId;
    QString data; // JSON
    QString errorCode;
    QString errorMsg;
    QString method;
};

// Writes results to the log and sends usage reports about them.
namespace AICopilotUtils {

void recordState(const QString& method, const QString& copilotId, const QVariantMap& parameters, bool found);
void recordSceneState(const QString& method, const QString& copilotId, bool found,
                      const QList<CopilotSession::SessionScene>& scenes);
QString scenesToJson(const QList<CopilotSession::SessionScene>& scenes);
void reportStateRecord(const KCopilotStateRecord& record);

} // namespace AICopilotUtils
