#pragma once

#include "platform/Export.h"

#include <QUrl>

// The URLs of the purchase page and its configuration. Values in them stay encoded.
namespace purchase {

// Returns the URL of the membership service, or an empty string if there is none.
CORVANE_PART_EXPORT QString serviceUrl();
// Returns the URL with the parameters that are added for every page.
CORVANE_PART_EXPORT QString pageAddress(const QString& url);
// Returns the URL with missing parameters about the program added.
CORVANE_PART_EXPORT QString completePage(const QString& url);
// Returns the URL of the page's configuration, or an empty one if it isn't requested.
CORVANE_PART_EXPORT QUrl getRequestUrl(const QString& pageUrl);

} // namespace purchase
