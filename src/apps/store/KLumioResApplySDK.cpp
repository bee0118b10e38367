/*
 * Runs the add-on's LumioresApply and passes the outcome to reportResApply(), the log and a usage
 * event. getInstance() tries to load the library at each access, so a call made while the download
 * is still running gets NotAvailable. Both overloads of lumioResApply() end in the one with
 * `result`.
 */
#include "apps/store/KLumioResApplySDK.h"

#include "apps/store/ResApplyReport.h"
#include "core/UsageEvents.h"
#include "runtime/KxLoggerLite.h"

// Never deleted, because its add-on stays loaded until the process ends.
KLumioResApplySDK& KLumioResApplySDK::getInstance()
{
    static auto* const sdk = new KLumioResApplySDK;
    sdk->tryInit();
    return *sdk;
}

KLumioResApplySDK::KLumioResApplySDK()
{
    setPluginName("klumioresapply");
}

bool KLumioResApplySDK::queryMethod(const QString& method, bool& flag)
{
    QStringList list;
    return queryMethod(method, list, flag);
}

lumio::FunctionError KLumioResApplySDK::lumioResApply(const QVariantMap& common,
                                                      const QVariantMap& parameters)
{
    QVariantMap result;
    return lumioResApply(common, parameters, result);
}

lumio::FunctionError KLumioResApplySDK::lumioResApply(const QVariantMap& common,
                                                      const QVariantMap& parameters, QVariantMap& result)
{
    // A missing add-on takes the same path as a failure: the code is 6, "is_ok" becomes false and
    // the event's status is "6".
    const auto code =
        lumio::FunctionError(m_apply ? m_apply(common, parameters, result) : lumio::NotAvailable);
    // Built before "is_ok" is added, so the message is made from the add-on's own values.
    const QString message = resApplyMessage("errorcode %4", common, parameters, result, code);
    reportResApply("resapply", "KLumioResApplySDK::lumioResApply", message, code);
    result["is_ok"] = code == lumio::NoError;
    KxLoggerLite::writeInfo("klumioresapply", message);
    corvane::postUsageEvent("lumio_common_res_apply",
                            {{"app_id", common.value("appId").toString()},
                             {"res_type", common.value("type").toString()},
                             {"res_id", parameters.value("id").toString()},
                             {"res_path", parameters.value("resourcePath").toString()},
                             {"status", QString::number(code)}});
    return code;
}

#include "moc_KLumioResApplySDK.cpp"
