#pragma once

#include "platform/Export.h"

#include <QString>

namespace corvane {

// The domain for which the URL's cookies are set: the last two labels of a host with three, the last three of
// a longer one, and any other host as it is, IPv6 addresses in brackets.
CORVANE_EXPORT QString getDomainFromUrl(const QString& url);

// Whether the URL's host is the domain or lies below it. A URL without a scheme counts as https.
CORVANE_EXPORT bool isTopDomainMatched(const QString& url, const QString& domain);

} // namespace corvane
