#pragma once

#include "platform/Export.h"

#include <QVariantMap>

namespace kacctoutsdk {
class IAccount;
class IAccountService;
class IUnifiedPayDialog;
class KAccountSdkProxy;
} // namespace kacctoutsdk

namespace corvane {

// Returns the account service, or null in programs without the suite's application object. Call its login({})
// to ask the user to sign in, and connect to its signal currentAccountChanged() to follow who is signed in.
// To use the service or an account, include services/account/KAccountSdkProxy.h.
CORVANE_EXPORT kacctoutsdk::KAccountSdkProxy* accountSdk();
// Returns the account that is signed in, or null if there is none or the account add-on isn't available.
CORVANE_EXPORT kacctoutsdk::IAccount* currentAccount();
// Returns the account add-on's service, or null without the add-on.
CORVANE_EXPORT kacctoutsdk::IAccountService* accountService();
// Returns whether a company's rules apply to the account. They apply to company accounts, and to personal
// accounts that belong to a company.
CORVANE_EXPORT bool belongsToCompany(kacctoutsdk::IAccount& account);

// Creates a dialog in which the user can pay, or returns null without the account add-on.
CORVANE_EXPORT kacctoutsdk::IUnifiedPayDialog* createUnifiedPayDialog();

// Opens the account add-on's purchase dialog over the active window. `offer` contains "csource", "payconfig"
// and "sku_key", which are added to the page's address unchanged. Returns false if there is no dialog.
CORVANE_EXPORT bool offerPurchase(const QVariantMap& offer);

} // namespace corvane
