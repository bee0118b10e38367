#pragma once

#include "platform/Export.h"
#include "web/engine/host/IJSApiCefClient.h"

class QObject;

namespace corvane {

// Has a page's object answer what the page asks with window.cefQuery: each request is a call of the object's
// slot jsAsynCall, and of no other, whatever the page names. False when there is no such object or call.
CORVANE_EXPORT bool answerPageQuery(QObject* object, const QString& request,
                                    const IJSApiCefMessageRouterBrowserSideHandler::Callback& callback);

// Calls a slot that takes a text; false when the object doesn't have it.
CORVANE_EXPORT bool callPageObject(QObject* object, const char* slot, const QString& text);

} // namespace corvane
