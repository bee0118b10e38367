#pragma once

#include "web/bridge/dispatch/KxWebViewJSApiHandler.h"

// Handles "common.opensdk": purchases, sign-in and authorisation for pages of the open platform.
class CORVANE_EXPORT KxJSApiOpenSDKHandler : public KxWebViewJSApiHandler
{
    Q_OBJECT

public:
    KxJSApiOpenSDKHandler(QObject* parent, KxWebViewAsynJSObject* jsObject);
    ~KxJSApiOpenSDKHandler() override;

public Q_SLOTS:
    // Calls the method in the parameter "url". "sdk://pay/purchase" is the method "purchase" of
    // KxJSApiOpenSDKHandler_Pay.
    virtual void call(KxWebViewJSContext& context);
    // Requests an authorisation code from the platform, with which others can act for the user. The page's
    // callback gets the platform's reply.
    virtual void authorize(KxWebViewJSContext& context);

private:
    const QMap<QString, KxWebViewJSApiHandler*> m_handlers;
};
