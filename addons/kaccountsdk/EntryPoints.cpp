#include "AccountSdk.h"

// What the account client resolves by name.

extern "C" {

Q_DECL_EXPORT bool InitAccountInterface()
{
    return true;
}

Q_DECL_EXPORT bool GetAccountInterface(kacctoutsdk::IAccountSdk** sdk)
{
    *sdk = &AccountSdk::instance();
    return true;
}

Q_DECL_EXPORT void UninitAccountInterface()
{
    AccountSdk::instance().stop();
}
}
