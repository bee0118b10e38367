#pragma once

#include <QUrl>

namespace corvane {

// Pages of the suite that take the place of one that didn't come, in the user's language and with the skin's
// colours. Their button goes to "?retry".
QUrl networkErrorPage();
QUrl notFoundPage();

// Whether that is the same page; the skin doesn't count.
bool isSamePage(const QUrl& a, const QUrl& b);
// Whether the page's button was pressed.
bool isRetry(const QUrl& wanted, const QUrl& page);

} // namespace corvane
