#pragma once

#include "platform/Export.h"

#include <QString>

class IJSBrowserInfo;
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

// Returns the page that the browser shows, or an empty address if `browser` is null.
CORVANE_EXPORT QUrl pageOf(IJSBrowserInfo* browser);

// Returns the page's site: its scheme, host and port. A page without a host is a site of its own.
CORVANE_EXPORT QString siteOf(const QUrl& page);
// Returns the name of the page's site for questions to the user. If the name is long, returns only its end,
// which shows whose site it is.
QString siteForUser(const QUrl& page);
// Returns whether the page in the view may get a result that the page `asking` has requested. The two pages
// must be of the same site. If `asking` is empty, the program itself has made the request, and every page may
// get the result.
CORVANE_EXPORT bool mayHear(const QUrl& shown, const QUrl& asking);
// Returns whether one page may open the other. Each of them can then replace the other, so they must be of
// the same site, or both be the suite's own pages.
CORVANE_EXPORT bool mayOpenEachOther(const QUrl& page, const QUrl& other);

} // namespace corvane
