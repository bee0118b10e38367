#pragma once

#include "web/bridge/dispatch/KxWebViewJSApiHandler.h"

// "common.vekoffice": tells the suite's own pages in which program and on which machine they are, and lets
// the user take a picture of the screen for a page.
class CORVANE_EXPORT KxJSApiVekofficeHandler : public KxWebViewJSApiHandler
{
    Q_OBJECT

public:
    using KxWebViewJSApiHandler::KxWebViewJSApiHandler;

public Q_SLOTS:
    virtual void screenShot(KxWebViewJSContext& context);
    virtual void getAppInfo(KxWebViewJSContext& context);
    // Not there in any edition; pages are told so.
    virtual void openApp(KxWebViewJSContext& context);
    virtual void search(KxWebViewJSContext& context);
};
