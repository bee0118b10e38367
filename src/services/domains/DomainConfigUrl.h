#pragma once

#include <QString>
#include <QUrl>

// The address of a domain configuration, and the generation of its servers: "V6" or "V7".
struct DomainConfigUrl
{
    QString url = {};
    QString version = {};

    bool isValid() const { return !url.isEmpty() && !version.isEmpty() && QUrl(url).isValid(); }
    // Returns whether the address is a folder with several documents.
    bool isFolder() const { return isValid() && url.endsWith('/'); }

    friend bool operator==(const DomainConfigUrl& a, const DomainConfigUrl& b)
    {
        return a.url == b.url && a.version == b.version;
    }
    friend bool operator!=(const DomainConfigUrl& a, const DomainConfigUrl& b) { return !(a == b); }
};
