#include "services/security/SecurityPolicy.h"

#include "core/Capabilities.h"
#include "core/KCoreApplication.h"
#include "platform/krt/kcmc.h"
#include "platform/krt/product.h"
#include "services/account/AccountClient.h"
#include "services/account/AccountInterfaces.h"
#include "services/cloud/CloudClient.h"

#include <QVariant>
#include <QWidget>

namespace corvane {

namespace {

bool isSwitchedOn(const char* name)
{
    return krt::product::getFuncSwitchState(name, true, krt::product::KRTRegInfo());
}

} // namespace

int screenShotPolicy()
{
    static const int policy = krt::kcmc::intValue("ScreenShotPolicy", "value");
    return policy;
}

bool isAntiScreenShotSupported()
{
    static const bool isSupported = isSwitchedOn("isSupportAntiScreenShot") || screenShotPolicy() != 0;
    return isSupported;
}

bool isBlindWaterMarkSupported()
{
    constexpr int waterMark = 4;
    static const bool isSupported = isSwitchedOn("isSupportBlindWaterMark");
    return (krt::kcmc::intValue("V7TraceSourceCategory", "value") & waterMark) || isSupported;
}

bool isUserLogined()
{
    if (isSupported(DomainConfigurationV7))
        return !documentCentreUserId().isEmpty();
    kacctoutsdk::IAccount* const account = currentAccount();
    return account && account->isLogined();
}

bool isCompanyAccount()
{
    if (isSupported(DomainConfigurationV7))
        return true;
    kacctoutsdk::IAccount* const account = currentAccount();
    return account && belongsToCompany(*account);
}

QString currentUserId()
{
    if (isSupported(DomainConfigurationV7))
        return documentCentreUserId();
    kacctoutsdk::IAccount* const account = currentAccount();
    return account ? account->userId() : QString();
}

QWidget* topLevelWidget(QWidget* widget)
{
    return widget ? widget->window() : nullptr;
}

} // namespace corvane
