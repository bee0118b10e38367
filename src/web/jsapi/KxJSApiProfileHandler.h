#pragma once

#include "web/bridge/dispatch/KxWebViewJSApiHandler.h"

// "common.profile": how long the page took to come, and the ids under which its requests can be followed.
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
    // Null, with the answer, when the page has none.
    KxWebViewJsApiRunner* tracedView(KxWebViewJSContext& context) const;
};
