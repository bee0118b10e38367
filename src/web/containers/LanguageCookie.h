#pragma once

#include "platform/Export.h"

#include <QString>

class KxWebViewContainer;

namespace corvane::KMultiLangHelper {

// Tells the page that the web view is about to load under url which language the interface speaks.
CORVANE_EXPORT void setLangCookie(KxWebViewContainer* view, const QString& url);
// Tells the account's own pages, too.
void setLangCookies(KxWebViewContainer* view, const QString& url);

} // namespace corvane::KMultiLangHelper
