#pragma once

#include "platform/krt/kcc.h"
#include "web/bridge/dispatch/KxWebViewJSApiHandler.h"

// Handles "common.configcenter", which gives the suite's own pages access to the suite's configuration
// centre.
class CORVANE_EXPORT KxJSApiConfigCenterHandler : public KxWebViewJSApiHandler
{
    Q_OBJECT

public:
    using KxWebViewJSApiHandler::KxWebViewJSApiHandler;

public Q_SLOTS:
    virtual void setValue(KxWebViewJSContext& context);
    virtual void value(KxWebViewJSContext& context);
    virtual void remove(KxWebViewJSContext& context);
    // Changes a value without using caches. The page's function "flushCB" gets the outcome.
    virtual void flushWrite(KxWebViewJSContext& context);
    // Reads a value without using caches.
    virtual void flushRead(KxWebViewJSContext& context);
    // Removes a value without using caches. The page's function "flushCB" gets the outcome.
    virtual void flushRemove(KxWebViewJSContext& context);

private:
    krt::kcc::Finished flushResult(KxWebViewJSContext& context);
};
