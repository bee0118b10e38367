/*
 * Derives a cookie domain from a URL's host and tests whether a host lies within a domain, by the
 * labels alone and without a list of public suffixes.
 */
#include "services/domains/UrlDomains.h"

#include <QRegularExpression>
#include <QStringList>
#include <QUrl>

namespace corvane {

QString getDomainFromUrl(const QString& url)
{
    static const QRegularExpression ipv4(
        QRegularExpression::anchoredPattern(QStringLiteral("([0-9]{1,3}\\.){3}[0-9]{1,3}")));

    const QString host = QUrl(url).host(QUrl::FullyDecoded);
    if (ipv4.match(host).hasMatch())
        return host;
    if (host.contains(':')) // an IPv6 address
        return '[' + host + ']';

    const QStringList labels = host.split('.', Qt::SkipEmptyParts);
    if (labels.size() <= 2)
        return host;
    return labels.mid(labels.size() - (labels.size() == 3 ? 2 : 3)).join('.');
}

bool isTopDomainMatched(const QString& url, const QString& domain)
{
    // An empty domain matches nothing, not even a host that ends with a dot.
    if (url.isEmpty() || domain.isEmpty())
        return false;
    // Without a scheme, QUrl takes "a.example/x" for a path and finds no host.
    const QString complete = QUrl(url).scheme().isEmpty() ? "https://" + url : url;
    const QString host = QUrl(complete, QUrl::StrictMode).host(QUrl::FullyDecoded);
    return !host.isEmpty() && (host == domain || host.endsWith('.' + domain, Qt::CaseInsensitive));
}

} // namespace corvane
