#include "web/engine/TrustedOrigins.h"

#include "platform/krt/kcmc.h"
#include "services/domains/KDomainMgr.h"
#include "services/domains/ServiceDomains.h"

#include <QUrl>

#include <algorithm>

namespace corvane {

namespace {

constexpr int HttpsPort = 443;

QStringList findOrigins()
{
    QStringList origins = krt::kcmc::value("WebViews", "TrustedOrigins").split(',', Qt::SkipEmptyParts);
    if (const KDomainMgr* domains = domainMgr())
        origins << domains->getDriveUrl() << domains->getAccountUrl();
    origins.removeAll(QString());
    origins.removeDuplicates();
    origins.sort();
    return origins;
}

} // namespace

const QStringList& trustedWebOrigins()
{
    static const QStringList origins = findOrigins();
    return origins;
}

bool isTrustedWebPage(const QUrl& page)
{
    const QStringList& origins = trustedWebOrigins();
    return page.scheme() == "https" &&
           std::any_of(origins.begin(), origins.end(), [&](const QString& origin) {
               const QUrl url(origin);
               return url.scheme() == "https" && url.host() == page.host() &&
                      url.port(HttpsPort) == page.port(HttpsPort);
           });
}

} // namespace corvane
