#pragma once

#include <QString>
#include <QUrl>

// Where a domain configuration comes from, and which generation of servers answers there: "V6" or "V7".
struct DomainConfigUrl
{
    QString url = {};
    QString version = {};

    bool isValid() const { return !url.isEmpty() && !version.isEmpty() && QUrl(url).isValid(); }
    // Its servers have several documents there.
    bool isFolder() const { return isValid() && url.endsWith('/'); }

    friend bool operator==(const DomainConfigUrl& a, const DomainConfigUrl& b)
    {
        return a.url == b.url && a.version == b.version;
    }
    friend bool operator!=(const DomainConfigUrl& a, const DomainConfigUrl& b) { return !(a == b); }
};
