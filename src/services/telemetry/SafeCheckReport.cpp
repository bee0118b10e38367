#include "services/telemetry/SafeCheckReport.h"

#include "core/UsageEvents.h"
#include "platform/AddressForLog.h"
#include "platform/krt/krt.h"
#include "services/telemetry/PrivacyProtocol.h"

namespace corvane {

void reportSafeCheckResult(void*, krt::ksafe::KProcess::SafeCheckType type, bool result,
                           const QString& detail)
{
    using krt::ksafe::KProcess;
    UsageValues values{{"result", result ? "true" : "false"}, {"trace", krt::appName()}};
    const bool isApplication = type == KProcess::BadSignature || type == KProcess::GoodSignature;
    if (isApplication)
        values["signresult"] = type == KProcess::GoodSignature ? "true" : "false";
    if (isPrivacyProtocolAccepted())
        values[type == KProcess::Url ? "url" : "path"] =
            type == KProcess::Url ? platform::addressForLog(detail) : detail;
    postUsageEvent(isApplication           ? "security_checkapplicationsafe_info"
                   : type == KProcess::Url ? "security_checkurl_info"
                                           : "security_checklocalfilesafe_info",
                   values);
}

} // namespace corvane
