#pragma once

#include "platform/Export.h"

#include <QUrl>

namespace corvane {

// Returns the page that is shown if a page couldn't be loaded, in the user's language and the skin's colours.
// Its button opens the same URL with "?retry", see isRetry().
CORVANE_PART_EXPORT QUrl networkErrorPage();
// Returns the page that is shown if the server doesn't have the requested page. Its button does the same as
// the one of networkErrorPage().
CORVANE_PART_EXPORT QUrl notFoundPage();

// Returns whether both URLs are of the same page, regardless of the skin and the query.
CORVANE_PART_EXPORT bool isSamePage(const QUrl& a, const QUrl& b);
// Returns whether `wanted` is the URL that the button of `page` opens.
CORVANE_PART_EXPORT bool isRetry(const QUrl& wanted, const QUrl& page);

} // namespace corvane
