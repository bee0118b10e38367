#pragma once

#include "web/jsapi/KxJSApiOpenSDKHandler_Base.h"

// Handles the open platform's methods of "account", which make the cloud service sign the user in and out.
class KxJSApiOpenSDKHandler_Account : public KxJSApiOpenSDKHandler_Base
{
    Q_OBJECT

public:
    using KxJSApiOpenSDKHandler_Base::KxJSApiOpenSDKHandler_Base;

public Q_SLOTS:
    void login(KxWebViewJSContext& context);
    void logout(KxWebViewJSContext& context);
};
