#pragma once

#include "platform/Export.h"

#include <QString>

class QNetworkCookie;

// The user agent with which the suite's programs identify themselves to the maker's web services, for example
// VEKUA/1.0 (pc-office:6.0.0.0; linux:6.1 x86_64; identifier:host). Until the user has agreed to the privacy
// protocol, identifier and host are replaced by general values. Thread-safe.
class CORVANE_EXPORT KxUserAgentUtil
{
public:
    KxUserAgentUtil() = delete;

    static QString getUserAgent();
    // Returns the user agent in the variant of Base64 that is valid in URLs and cookies.
    static QString getBase64UserAgent();
    // Returns a cookie with the user agent. Defined in libcorvane-features, so code of libcorvane can't call
    // it.
    static QNetworkCookie getUserAgentCookie();
    // Returns the address of the site that the cookie is for.
    static QString getUserAgentTargetUrl();

    static QString getVersion();
    // Returns the device ID, whether or not the user has agreed to the privacy protocol. Use it on this
    // machine only. The first call on a new machine can take up to 5 s.
    static QString getHDID2();
};
