/*
 * Passes a resource to the add-on's LumioresApply and hands the outcome to reportResApply().
 */
#include "apps/store/KLumioResApplyLiteSDK.h"

#include "apps/store/ResApplyReport.h"

// Never deleted, because its add-on stays loaded until the process ends.
KLumioResApplyLiteSDK& KLumioResApplyLiteSDK::getInstance()
{
    static auto* const sdk = new KLumioResApplyLiteSDK;
    // Repeated at each access, because an earlier try can have failed or only started the
    // download.
    sdk->tryInit();
    return *sdk;
}

KLumioResApplyLiteSDK::KLumioResApplyLiteSDK()
{
    setPluginName("klumioresapplylite");
}

lumio::FunctionError KLumioResApplyLiteSDK::lumioResApply(const QVariantMap& common,
                                                          const QVariantMap& parameters, QVariantMap& result)
{
    // Without the add-on, `result` stays untouched and nothing is reported.
    if (!m_apply)
        return lumio::NotAvailable;
    const auto code = lumio::FunctionError(m_apply(common, parameters, result));
    reportResApply("resapplylite", "KLumioResApplyLiteSDK::lumioResApply",
                   resApplyMessage("errorcode:%4", common, parameters, result, code), code);
    return code;
}

#include "moc_KLumioResApplyLiteSDK.cpp"
