/*
 * Collects the trusted web addresses from a setting and the current service addresses, and checks
 * URLs against them. The list is built anew for each HTTPS URL, so a changed service address
 * counts at once.
 */
#include "services/domains/TrustedOrigins.h"

#include "platform/krt/kcmc.h"
#include "services/domains/KDomainMgr.h"
#include "services/domains/ServiceDomains.h"

#include <QUrl>

#include <algorithm>

namespace corvane {

namespace {

constexpr int HttpsPort = 443;

} // namespace

QStringList trustedWebOrigins()
{
    QStringList origins = krt::kcmc::value("WebViews", "TrustedOrigins").split(',', Qt::SkipEmptyParts);
    if (const KDomainMgr* domains = domainMgr())
        origins << domains->getDriveUrl() << domains->getAccountUrl() << domains->getDomainUrl("vip")
                << domains->getDomainUrl("plus");
    // Empty addresses are dropped, and sorting makes lists with the same addresses equal whatever
    // their sources' order.
    origins.removeAll(QString());
    origins.removeDuplicates();
    origins.sort();
    return origins;
}

bool isTrustedOrigin(const QUrl& url)
{
    if (url.scheme() != "https")
        return false;
    const QStringList origins = trustedWebOrigins();
    return std::any_of(origins.begin(), origins.end(), [&](const QString& text) {
        const QUrl origin(text);
        return origin.scheme() == "https" && origin.host() == url.host() &&
               origin.port(HttpsPort) == url.port(HttpsPort);
    });
}

} // namespace corvane
