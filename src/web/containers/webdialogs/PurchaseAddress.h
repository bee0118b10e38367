#pragma once

#include <QUrl>

// The URLs of the purchase page and its configuration. Values in them stay encoded.
namespace purchase {

// Returns the URL of the membership service, or an empty string if there is none.
QString serviceUrl();
// Returns the URL with the parameters that are added for every page.
QString pageAddress(const QString& url);
// Returns the URL with missing parameters about the program added.
QString completePage(const QString& url);
// Returns the URL of the page's configuration, or an empty one if it isn't requested.
QUrl getRequestUrl(const QString& pageUrl);

} // namespace purchase
