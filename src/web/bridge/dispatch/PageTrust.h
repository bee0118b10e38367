#pragma once

#include "platform/Export.h"

#include <QString>

class QUrl;

// Decides how far pages are trusted. Code that lets a page do something must call these functions and not
// decide by itself.
namespace corvane {

// Returns whether the scheme is one of the suite's own. Ignores case.
CORVANE_EXPORT bool isTrustedScheme(const QString& scheme);
// Returns whether the file is in a folder of the suite's programs, add-ons or data. Follows links and "..".
CORVANE_EXPORT bool isTrustedLocalPath(const QString& path);
// Returns whether the page is one of the suite's own, by its scheme, its folder or its server.
CORVANE_EXPORT bool isTrustedPage(const QUrl& page);

// Returns the page's site: its scheme, host and port. A page without a host is a site of its own.
CORVANE_EXPORT QString siteOf(const QUrl& page);
// Returns the name of the page's site for questions to the user. Of a long name, returns only the end, which
// tells whose site it is.
QString siteForUser(const QUrl& page);
// Returns whether the page in the view may get what the page asking has requested: both must be of one
// site. If asking is empty, the program itself has made the request, and every page may get the result.
CORVANE_EXPORT bool mayHear(const QUrl& shown, const QUrl& asking);
// Returns whether one page may open the other. Each of the two can then show something else in the other's
// window, so no page of another site may be one of them.
CORVANE_EXPORT bool mayOpenEachOther(const QUrl& page, const QUrl& other);

} // namespace corvane
