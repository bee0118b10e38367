#include "assistant/AICopilotUtils.h"

#include "core/UsageEvents.h"
#include "runtime/JsonHelper.h"
#include "runtime/KxLoggerLite.h"

namespace AICopilotUtils {

static KCopilotStateRecord stateRecord(const QString& method, const QString& copilotId, const QString& data,
                                       bool found)
{
    return {found, copilotId, data, {}, found ? QString() : QStringLiteral("copilotId not found"), method};
}

void recordState(const QString& method, const QString& copilotId, const QVariantMap& parameters, bool found)
{
    reportStateRecord(stateRecord(method, copilotId, JsonHelper::convertVariantToString(parameters), found));
}

void recordSceneState(const QString& method, const QString& copilotId, bool found,
                      const QList<CopilotSession::SessionScene>& scenes)
{
    reportStateRecord(stateRecord(method, copilotId, scenesToJson(scenes), found));
}

QString scenesToJson(const QList<CopilotSession::SessionScene>& scenes)
{
    QJsonArray all;
    for (const CopilotSession::SessionScene& scene : scenes)
        all << QJsonObject{{"type", scene.type}, {"symbol", scene.symbol}};
    return JsonHelper::convertQJsonToString(all);
}

void reportStateRecord(const KCopilotStateRecord& record)
{
    corvane::UsageValues values{{"copilot_id", record.copilotId},
                                {"status", record.found ? "success" : "failure"},
                                {"data", record.data},
                                {"method", record.method}};
    if (!record.errorCode.isEmpty())
        values.insert("error_code", record.errorCode);
    if (!record.errorMsg.isEmpty())
        values.insert("error_msg", record.errorMsg);

    QStringList texts;
    for (auto value = values.cbegin(); value != values.cend(); ++value)
        texts << QStringLiteral("%1: [%2]").arg(value.key(), *value);
    KxLoggerLite::writeInfo("AICopilotUtils", texts.join(", "));

    corvane::postUsageEvent("copilot_staterecord", values);
}

} // namespace AICopilotUtils
