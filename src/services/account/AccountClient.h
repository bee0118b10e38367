#pragma once

#include "platform/Export.h"

namespace kacctoutsdk {
class IAccount;
class KAccountSdkProxy;
} // namespace kacctoutsdk

namespace corvane {

// Null in programs without the suite's application object.
CORVANE_EXPORT kacctoutsdk::KAccountSdkProxy* accountSdk();
// Whose account the suite works with. Null without the account add-on and when nobody is signed in.
CORVANE_EXPORT kacctoutsdk::IAccount* currentAccount();
// Whether the rules of a company hold for it: a company's own, or a person's who works in one.
CORVANE_EXPORT bool belongsToCompany(kacctoutsdk::IAccount& account);

} // namespace corvane
