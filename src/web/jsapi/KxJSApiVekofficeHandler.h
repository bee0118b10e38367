#pragma once

#include "web/bridge/dispatch/KxWebViewJSApiHandler.h"

// Handles "common.vekoffice", which returns information on the program and the machine to the suite's own
// pages, and lets the user take a screenshot for a page.
class CORVANE_EXPORT KxJSApiVekofficeHandler : public KxWebViewJSApiHandler
{
    Q_OBJECT

public:
    using KxWebViewJSApiHandler::KxWebViewJSApiHandler;

public Q_SLOTS:
    virtual void screenShot(KxWebViewJSContext& context);
    virtual void getAppInfo(KxWebViewJSContext& context);
    // Reports that the function isn't implemented.
    virtual void openApp(KxWebViewJSContext& context);
    // Reports that the function isn't implemented.
    virtual void search(KxWebViewJSContext& context);
};
