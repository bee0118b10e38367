#pragma once

#include <QNetworkCookieJar>

namespace corvane {

// The cookies of the requests that the program sends for a page. As in a browser, there is a limit for them.
class PageCookieJar : public QNetworkCookieJar
{
public:
    bool insertCookie(const QNetworkCookie& cookie) override;
};

} // namespace corvane
