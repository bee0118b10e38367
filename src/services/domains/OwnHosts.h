#pragma once

#include "platform/Export.h"

#include <QString>

#include <vector>

class QUrl;

namespace corvane {

// All of the suite's servers, which may know who is signed in: the maker's domain, over https, and wherever
// the domain manager has services now. Pages get the session only at those few that TrustedOrigins.h has.
CORVANE_EXPORT bool isOwnHost(const QUrl& url);

struct OwnServer
{
    QString url;    // "https://halvane.example/"
    QString domain; // for cookies; begins with a dot where it is whole
};

// The same as a list. The maker's domain comes first.
CORVANE_EXPORT std::vector<OwnServer> ownServers();

} // namespace corvane
