#pragma once

#include "web/bridge/dispatch/KxWebViewJSApiHandler.h"

// "common.file": whole files in Base64, for the suite's own pages.
class CORVANE_EXPORT KxJSApiFileHandler : public KxWebViewJSApiHandler
{
    Q_OBJECT

public:
    using KxWebViewJSApiHandler::KxWebViewJSApiHandler;

public Q_SLOTS:
    virtual void open(KxWebViewJSContext& context);
    // These two have no effect; pages still call them.
    virtual void create(KxWebViewJSContext& context);
    virtual void del(KxWebViewJSContext& context);
    virtual void exist(KxWebViewJSContext& context);
    virtual void write(KxWebViewJSContext& context);
};
