#pragma once

#include "web/jsapi/KxJSApiAccountHandler.h"

struct KxJSApiAccountHandler::Private
{
    // The ID of the last sign-in that a page has started, until it has ended.
    QString confirmId;
    // The user type in the last event for pages.
    int userType = 0;
};

// Writes a failure into the context's result, as "callstatus" and "errormsg".
void refuseAccountCall(KxWebViewJSContext& context, const char* status, const char* message);
