/*
 * Gives access to the account add-on by way of the application object. The lookups start at
 * accountSdk() and check for null, so without that object they return null, and offerPurchase()
 * returns false.
 */
#include "services/account/AccountClient.h"

#include "core/KCoreApplication.h"
#include "services/account/AccountInterfaces.h"
#include "services/account/KAccountSdkProxy.h"

#include <QApplication>
#include <QWidget>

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

kacctoutsdk::IAccountService* accountService()
{
    const kacctoutsdk::KAccountSdkProxy* const sdk = accountSdk();
    return sdk ? sdk->getAccountService() : nullptr;
}

bool belongsToCompany(kacctoutsdk::IAccount& account)
{
    constexpr int company = 2;
    constexpr int person = 3;
    const int kind = account.kind();
    // The ID matters only for kind 3. toLongLong() returns 0 for text that isn't a number, so kind
    // 3 gives true with "17", but false with "0" or "abc".
    return kind == company || (kind == person && account.currentCompanyId().toLongLong() > 0);
}

kacctoutsdk::IUnifiedPayDialog* createUnifiedPayDialog()
{
    kacctoutsdk::IAccountService* const service = accountService();
    return service ? service->createUnifiedPayDialog() : nullptr;
}

bool offerPurchase(const QVariantMap& offer)
{
    kacctoutsdk::KAccountSdkProxy* const sdk = accountSdk();
    const QWidget* const window = QApplication::activeWindow();
    // The values "a", "b" and "c" give "a&payconfig=b&sku_key=c". A missing key leaves its value
    // empty.
    const QString source = offer["csource"].toString() + "&payconfig=" + offer["payconfig"].toString() +
                           "&sku_key=" + offer["sku_key"].toString();
    // The window is passed as a number, which is 0 if no window of the program is active.
    return sdk &&
           sdk->upgradeMember({{"csource", source}, {"parentWidget", window ? qint64(window->winId()) : 0}});
}

} // namespace corvane
