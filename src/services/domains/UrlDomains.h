#pragma once

#include "platform/Export.h"

#include <QString>

namespace corvane {

// Returns the domain for the URL's cookies: the last two labels of a host with three, the last three of a
// longer one, or else the whole host. IPv6 addresses are in brackets.
CORVANE_EXPORT QString getDomainFromUrl(const QString& url);

// Returns whether the URL's host is `domain` or one of its subdomains. If the URL has no scheme, HTTPS is
// assumed.
CORVANE_EXPORT bool isTopDomainMatched(const QString& url, const QString& domain);

} // namespace corvane
