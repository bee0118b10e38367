#pragma once

#include "platform/krt/kcc.h"
#include "web/bridge/dispatch/KxWebViewJSApiHandler.h"

// "common.configcenter": the suite's configuration centre, for the suite's own pages.
class CORVANE_EXPORT KxJSApiConfigCenterHandler : public KxWebViewJSApiHandler
{
    Q_OBJECT

public:
    using KxWebViewJSApiHandler::KxWebViewJSApiHandler;

public Q_SLOTS:
    virtual void setValue(KxWebViewJSContext& context);
    virtual void value(KxWebViewJSContext& context);
    virtual void remove(KxWebViewJSContext& context);
    // The same past every cache. The function "flushCB" of the page hears the outcome of a change.
    virtual void flushWrite(KxWebViewJSContext& context);
    virtual void flushRead(KxWebViewJSContext& context);
    virtual void flushRemove(KxWebViewJSContext& context);

private:
    krt::kcc::Finished flushResult(KxWebViewJSContext& context);
};
