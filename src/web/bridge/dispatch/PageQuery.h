#pragma once

#include "platform/Export.h"
#include "web/engine/host/IJSApiCefClient.h"

class QObject;

namespace corvane {

// Handles a request that a page has sent with window.cefQuery: calls the object's slot jsAsynCall, and no
// other slot. Returns false if there is no such object or the request isn't a call of that slot.
CORVANE_EXPORT bool answerPageQuery(QObject* object, const QString& request,
                                    const IJSApiCefMessageRouterBrowserSideHandler::Callback& callback);

// Calls a slot that takes a string. Returns false if the object doesn't have the slot.
CORVANE_EXPORT bool callPageObject(QObject* object, const char* slot, const QString& text);

} // namespace corvane
