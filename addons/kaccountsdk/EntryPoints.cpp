#include "AccountDialogs.h"
#include "AccountSdk.h"

#include "platform/kbase/IUnknown.h"
#include "plugins/instance/IKPluginKeeper.h"

// The functions that the account client finds by name.

static qint32 createScriptObject(KJSVariant& result, void* context)
{
    const auto create =
        accountdialogs::function<accountdialogs::CreateScriptObject>("corvane_createScriptObject");
    return create ? create(result, context) : E_FAIL;
}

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

Q_DECL_EXPORT accountdialogs::CreateScriptObject* GetExtensionJsApiObj()
{
    return &createScriptObject;
}
}
