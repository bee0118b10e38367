#pragma once

#include "web/bridge/dispatch/KxWebViewJSApiHandler.h"

// "common.report": posts what pages have to tell of their use, with the program's own reports.
class CORVANE_EXPORT KxJSApiDataReportHandler : public KxWebViewJSApiHandler
{
    Q_OBJECT

public:
    using KxWebViewJSApiHandler::KxWebViewJSApiHandler;

public Q_SLOTS:
    virtual void dataWarehouseSend(KxWebViewJSContext& context);
    // For another product's collection, where the remote configuration allows it.
    virtual void dataWarehouseSendByAppToken(KxWebViewJSContext& context);
};
