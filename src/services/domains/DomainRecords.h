#pragma once

#include "platform/Export.h"

#include <QDateTime>
#include <QMap>
#include <QString>
#include <QStringList>

// The address of a service.
struct KDomainAddress
{
    QString scheme = {};
    QString host = {};
    QString path = {};
    int port = 0;            // 0 or less for the scheme's default port
    bool encryption = false; // whether requests to this address must be encrypted
    bool insecure = false;
};

// A service of the suite, with its address in each zone group.
struct KDomainService
{
    QString name = {};
    QMap<QString, KDomainAddress> zones = {}; // keyed by the zone group's ID
    QString routeBy = {};                     // how the zone group is chosen
    QString description = {};
};

struct KDomainZoneGroup
{
    QString id = {};
    QString name = {};
    QString description = {};
    QStringList zones = {};
};

// The place that an address was read from.
struct KDomainOrigin
{
    enum Kind { BuiltIn, File, Cache, Server, Custom };

    Kind kind = BuiltIn;
    QString place = {};  // the path of the file or the server's address
    QDateTime time = {}; // when it was written or downloaded
};

// The state of a service, for display.
struct KDomainServiceState
{
    QString name = {};
    QString url = {};       // empty if the service isn't available
    QString zoneGroup = {}; // the zone group that serves this user
    KDomainOrigin origin = {};
};

// Returns an address such as "https://drive.example/api", or an empty string if `address` has no host. Adds
// only the separators that a URL needs.
CORVANE_EXPORT QString composeDomainUrl(const KDomainAddress& address);
// Returns whether `text` matches `pattern`, in which "*" stands for letters of one label, such as a zone's
// name.
bool matchesAddress(const QString& pattern, const QString& text);
// Returns whether the service has an address with this scheme and host in any zone.
bool isServedAt(const KDomainService& service, const QString& scheme, const QString& host);
