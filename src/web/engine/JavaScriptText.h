#pragma once

#include "platform/Export.h"

#include <QUrl>

namespace corvane {

// Returns the string as a JavaScript literal with its quotation marks. Everything in it is escaped, so that
// none of it can run as a script.
CORVANE_EXPORT QString javaScriptLiteral(const QString& text);

// Returns a script that runs the statements only in pages of the same site as `page`, even if their scripts
// have replaced built-in functions. `page` is the URL as scripts see it. If it is empty, the statements run
// everywhere. Otherwise, the page must also be at least `age` milliseconds old.
CORVANE_EXPORT QString onlyOnSite(const QUrl& page, const QString& statements, qint64 age = 0);

// Returns a script that replaces the page with url, also in the history. Returns an empty string if the page
// can't open url itself, for example if it is a web page and url is a file. Also returns one if `page` and
// url are of different sites, because the page's scripts could prevent the replacement.
CORVANE_EXPORT QString replacePageScript(const QUrl& page, const QString& url);

} // namespace corvane
