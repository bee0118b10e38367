#include "services/telemetry/KxUserAgentUtil.h"

#include <QDateTime>
#include <QNetworkCookie>

namespace {

constexpr char WebDomain[] = ".halvane.example";

} // namespace

QNetworkCookie KxUserAgentUtil::getUserAgentCookie()
{
    QNetworkCookie cookie("vekua", getBase64UserAgent().toUtf8());
    cookie.setDomain(WebDomain);
    cookie.setPath("/");
    cookie.setExpirationDate(QDateTime::currentDateTime().addYears(1));
    return cookie;
}
