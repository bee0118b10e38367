#pragma once

#include "platform/krt/kcc.h"
#include "web/bridge/dispatch/KxWebViewJSApiHandler.h"

// "common.configcenter": the suite's configuration centre. Every page reads it, but no secrets; the suite's own ones write.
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
    // False, with the answer, when the page may not read the value or names none.
    bool mayRead(KxWebViewJSContext& context);
    // False, with the answer, when the page may not write or has left something out.
    bool mayChange(KxWebViewJSContext& context, const QStringList& required);
    krt::kcc::Finished flushResult(KxWebViewJSContext& context);
};
