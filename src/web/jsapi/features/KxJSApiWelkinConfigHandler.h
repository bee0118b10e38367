#pragma once

#include "web/bridge/dispatch/KxWebViewJSApiHandler.h"

// "common.welkinconfig": what the user's programs keep online, each configuration with a switch. Every page
// reads it; the suite's own ones write. The function "callback" of the page hears later answers.
class CORVANE_EXPORT KxJSApiWelkinConfigHandler : public KxWebViewJSApiHandler
{
    Q_OBJECT

public:
    using KxWebViewJSApiHandler::KxWebViewJSApiHandler;

public Q_SLOTS:
    virtual void getAuthSwitch(KxWebViewJSContext& context);
    virtual void setAuthSwitch(KxWebViewJSContext& context);
    virtual void getConfigData(KxWebViewJSContext& context);
    virtual void setConfigData(KxWebViewJSContext& context);

private:
    // Null when the page doesn't want to hear.
    QObject* receiverFor(KxWebViewJSContext& context);
};
