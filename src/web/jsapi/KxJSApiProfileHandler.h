#pragma once

#include "web/bridge/dispatch/KxWebViewJSApiHandler.h"

// Handles "common.profile", which returns the page's loading times and the trace IDs of its requests.
class CORVANE_EXPORT KxJSApiProfileHandler : public KxWebViewJSApiHandler
{
    Q_OBJECT

public:
    using KxWebViewJSApiHandler::KxWebViewJSApiHandler;

public Q_SLOTS:
    virtual void getProfileInfo(KxWebViewJSContext& context);
    virtual void getBrowserTraceInfo(KxWebViewJSContext& context);
    virtual void getBrowserTraceId(KxWebViewJSContext& context);
    virtual void setBrowserTraceId(KxWebViewJSContext& context);

private:
    // Returns the page's view. If there is none, writes the failure into the context's result and returns
    // null.
    KxWebViewJsApiRunner* tracedView(KxWebViewJSContext& context) const;
};
