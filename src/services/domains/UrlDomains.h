#pragma once

#include "platform/Export.h"

#include <QString>

class QUrl;

namespace corvane {

// The domain for which the URL's cookies are set: the last two labels of a host with three, the last three of
// a longer one, and any other host as it is, IPv6 addresses in brackets.
CORVANE_EXPORT QString getDomainFromUrl(const QString& url);

// Whether the URL's host is the domain or lies below it. A URL without a scheme counts as https.
CORVANE_EXPORT bool isTopDomainMatched(const QString& url, const QString& domain);

// Whether the address belongs to the suite's own servers, which may know who is signed in: https in the
// maker's domain, or scheme and host of a service that the domain manager knows.
CORVANE_EXPORT bool isOwnHost(const QUrl& url);

} // namespace corvane
