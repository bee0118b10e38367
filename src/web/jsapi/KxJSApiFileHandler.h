#pragma once

#include "web/bridge/dispatch/KxWebViewJSApiHandler.h"

// Handles "common.file", which reads and writes whole files in Base64 for the suite's own pages.
class CORVANE_EXPORT KxJSApiFileHandler : public KxWebViewJSApiHandler
{
    Q_OBJECT

public:
    using KxWebViewJSApiHandler::KxWebViewJSApiHandler;

public Q_SLOTS:
    virtual void open(KxWebViewJSContext& context);
    // Has no effect. Pages still call it.
    virtual void create(KxWebViewJSContext& context);
    // Has no effect. Pages still call it.
    virtual void del(KxWebViewJSContext& context);
    virtual void exist(KxWebViewJSContext& context);
    virtual void write(KxWebViewJSContext& context);
};
