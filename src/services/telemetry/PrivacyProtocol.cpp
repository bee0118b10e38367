#include "services/telemetry/PrivacyProtocol.h"

#include "platform/krt/kcmc.h"
#include "platform/krt/settings.h"

bool isPrivacyProtocolAccepted()
{
    static const bool isAsked = krt::kcmc::support("isNeedAcceptPrivacy");
    return !isAsked || krt::KCommonSettings().value("isProtocolAccpeted").toBool();
}
