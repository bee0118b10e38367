#pragma once

#include "platform/Export.h"

#include <QString>

class KxWebViewContainer;

namespace corvane::KMultiLangHelper {

// Sets a cookie with the language of the user interface for the page that the web view is about to load.
CORVANE_EXPORT void setLangCookie(KxWebViewContainer* view, const QString& url);
// Sets the language cookie for the page and for the account's own pages.
void setLangCookies(KxWebViewContainer* view, const QString& url);

} // namespace corvane::KMultiLangHelper
