#pragma once

#include "web/bridge/dispatch/KxWebViewJSApiHandler.h"

// Handles "common.welkinconfig", with which the suite's own pages read and change configurations that are
// stored online. Each configuration has a switch. The page's function "callback" gets results that arrive
// later.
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
    // Returns the receiver of a result that arrives later, or null if the page hasn't passed a callback.
    QObject* receiverFor(KxWebViewJSContext& context);
};
