#pragma once

#include "web/jsapi/KxJSApiAccountHandler.h"

struct KxJSApiAccountHandler::Private
{
    // Of the last login that a page began and that nobody has seen end.
    QString confirmId;
    // As pages were told last.
    int userType = 0;
};

// "callstatus" and "errormsg".
void refuseAccountCall(KxWebViewJSContext& context, const char* status, const char* message);
