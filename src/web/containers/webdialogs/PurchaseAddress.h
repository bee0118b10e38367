#pragma once

#include <QUrl>

// The addresses of the purchase page and of its configuration. Values in them stay encoded as they were.
namespace purchase {

// The membership service; empty without one.
QString serviceUrl();
// What every page is told of the program, behind what the caller wants.
QString pageAddress(const QString& url);
QString completePage(const QString& url);
// Where the service has the page's configuration; empty when it isn't to be asked.
QUrl getRequestUrl(const QString& pageUrl);

} // namespace purchase
