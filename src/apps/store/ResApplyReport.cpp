#include "apps/store/ResApplyReport.h"

#include "runtime/JsonHelper.h"
#include "services/telemetry/ReliabilityMonitor.h"

QString resApplyMessage(const char* codePattern, const QVariantMap& common, const QVariantMap& parameters,
                        const QVariantMap& result, lumio::FunctionError code)
{
    using JsonHelper::convertVariantToString;
    return ("common %1, params %2, result %3, " + QString(codePattern))
        .arg(convertVariantToString(common), convertVariantToString(parameters),
             convertVariantToString(result), QString::number(code));
}

void reportResApply(const QString& component, const QString& function, const QString& message,
                    lumio::FunctionError code)
{
    if (code != lumio::NoError && code != lumio::NotReported)
        corvane::postSreMonitor({component, function, message});
}
