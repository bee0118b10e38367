#pragma once

#include "platform/Export.h"

#include <QString>

#include <vector>

class QUrl;

namespace corvane {

// The domain of the maker of the suite. A program can set another QCoreApplication::organizationDomain().
constexpr char MakerDomain[] = "halvane.example";

// Returns whether `url` belongs to one of the suite's servers, which may know who is signed in: a server in
// the maker's domain, over HTTPS, or a current address of a service. Fewer addresses may get the session in
// pages, see TrustedOrigins.h.
CORVANE_EXPORT bool isOwnHost(const QUrl& url);

struct OwnServer
{
    QString url;    // "https://halvane.example/"
    QString domain; // for cookies; begins with a dot if it includes subdomains
};

// Returns the suite's servers. The maker's domain is the first.
CORVANE_EXPORT std::vector<OwnServer> ownServers();

} // namespace corvane
