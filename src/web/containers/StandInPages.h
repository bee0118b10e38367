#pragma once

#include <QUrl>

namespace corvane {

// Returns the page that replaces one that couldn't be loaded, in the user's language and the skin's colours.
// Its button opens the page's own URL with "?retry".
QUrl networkErrorPage();
// Returns the page that replaces one that the server doesn't have, with the same button.
QUrl notFoundPage();

// Returns whether both URLs are of the same page, regardless of the skin and the query.
bool isSamePage(const QUrl& a, const QUrl& b);
// Returns whether wanted is the URL that the button of page opens.
bool isRetry(const QUrl& wanted, const QUrl& page);

} // namespace corvane
