#pragma once

#include "web/bridge/dispatch/KxWebViewJSApiHandler.h"

// Handles "common.report", which sends usage reports of pages together with those of the program.
class CORVANE_EXPORT KxJSApiDataReportHandler : public KxWebViewJSApiHandler
{
    Q_OBJECT

public:
    using KxWebViewJSApiHandler::KxWebViewJSApiHandler;

public Q_SLOTS:
    virtual void dataWarehouseSend(KxWebViewJSContext& context);
    // Sends a report to another product's collection, if the remote configuration allows it.
    virtual void dataWarehouseSendByAppToken(KxWebViewJSContext& context);
};
