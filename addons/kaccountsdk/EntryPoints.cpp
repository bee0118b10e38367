#include "AccountSdk.h"
#include "ScriptObject.h"

// The functions that the account client finds by name.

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

Q_DECL_EXPORT auto GetExtensionJsApiObj() -> HRESULT (*)(KJSVariant&, void*)
{
    return &createScriptObject;
}
}
