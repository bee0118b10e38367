#pragma once

#include "platform/Export.h"

#include <QUrl>

namespace corvane {

// Returns the page that replaces one that couldn't be loaded, in the user's language and the skin's colours.
// Its button opens the page's own URL with "?retry".
CORVANE_PART_EXPORT QUrl networkErrorPage();
// Returns the page that replaces one that the server doesn't have, with the same button.
CORVANE_PART_EXPORT QUrl notFoundPage();

// Returns whether both URLs are of the same page, regardless of the skin and the query.
CORVANE_PART_EXPORT bool isSamePage(const QUrl& a, const QUrl& b);
// Returns whether wanted is the URL that the button of page opens.
CORVANE_PART_EXPORT bool isRetry(const QUrl& wanted, const QUrl& page);

} // namespace corvane
