#pragma once

#include "platform/Export.h"

#include <QNetworkCookie>
#include <QString>

// The text by which the suite's client introduces itself to the maker's web services, and what it is made of:
//   VEKUA/1.0 (pc-office:6.0.0.0; linux:6.1 x86_64; identifier:host)
// Until the user has agreed to the privacy protocol, identifier and host are those of nobody. May be called
// from any thread.
class CORVANE_EXPORT KxUserAgentUtil
{
public:
    KxUserAgentUtil() = delete;

    static QString getUserAgent();
    // In the form of Base64 that addresses and cookies may contain.
    static QString getBase64UserAgent();
    static QNetworkCookie getUserAgentCookie();
    // The site that the cookie is for.
    static QString getUserAgentTargetUrl();

    static QString getVersion();
    // The machine's identifier, whether or not the user has agreed: for use on this machine. The first call
    // may take up to 5 s on a new machine.
    static QString getHDID2();
};
