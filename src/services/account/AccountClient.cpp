#include "services/account/AccountClient.h"

#include "core/KCoreApplication.h"
#include "services/account/KAccountSdkProxy.h"

namespace corvane {

kacctoutsdk::KAccountSdkProxy* accountSdk()
{
    auto* const application = corvane::application();
    return application ? application->getAccountSDK() : nullptr;
}

kacctoutsdk::IAccount* currentAccount()
{
    const kacctoutsdk::KAccountSdkProxy* const sdk = accountSdk();
    return sdk ? sdk->getAccount({}) : nullptr;
}

} // namespace corvane
