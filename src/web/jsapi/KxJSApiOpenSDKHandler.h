#pragma once

#include "web/bridge/dispatch/KxWebViewJSApiHandler.h"

// "common.opensdk": purchases, sign-in and authorisation for pages of the open platform.
class CORVANE_EXPORT KxJSApiOpenSDKHandler : public KxWebViewJSApiHandler
{
    Q_OBJECT

public:
    KxJSApiOpenSDKHandler(QObject* parent, KxWebViewAsynJSObject* jsObject);
    ~KxJSApiOpenSDKHandler() override;

public Q_SLOTS:
    // By address: "sdk://pay/purchase" is the method "purchase" of KxJSApiOpenSDKHandler_Pay.
    virtual void call(KxWebViewJSContext& context);
    // The page's callback gets the platform's answer: a code with which others may act for the user.
    virtual void authorize(KxWebViewJSContext& context);

private:
    const QMap<QString, KxWebViewJSApiHandler*> m_handlers;
};
