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

// Returns the account service, or null in programs without the suite's application object. Its login({}) asks
// the user to sign in, and its signal currentAccountChanged() follows who is signed in.
CORVANE_EXPORT kacctoutsdk::KAccountSdkProxy* accountSdk();
// Whose account the suite works with. Null without the account add-on and when nobody is signed in.
CORVANE_EXPORT kacctoutsdk::IAccount* currentAccount();
// Returns the account add-on's service, or null without the add-on.
CORVANE_EXPORT kacctoutsdk::IAccountService* accountService();
// Whether the rules of a company hold for it: a company's own, or a person's who works in one.
CORVANE_EXPORT bool belongsToCompany(kacctoutsdk::IAccount& account);

// Shows a page where people pay. Null without the account add-on.
CORVANE_EXPORT kacctoutsdk::IUnifiedPayDialog* createUnifiedPayDialog();

// Has the account add-on open the purchase dialog over the active window. What is offered stands in the
// page's address as it is: "csource", "payconfig" and "sku_key". False when there is no dialog.
CORVANE_EXPORT bool offerPurchase(const QVariantMap& offer);

} // namespace corvane
