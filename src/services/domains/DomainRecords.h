#pragma once

#include "platform/Export.h"

#include <QDateTime>
#include <QMap>
#include <QString>
#include <QStringList>

// What a domain configuration says of the suite's services.

struct KDomainAddress
{
    QString scheme = {};
    QString host = {};
    QString path = {};
    int port = 0;            // below 1: the scheme's own
    bool encryption = false; // requests to this address are to be encrypted
    bool insecure = false;
};

struct KDomainService
{
    QString name = {};
    QMap<QString, KDomainAddress> zones = {}; // by the zone group's id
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

// Where an address was learnt.
struct KDomainOrigin
{
    enum Kind { BuiltIn, File, Cache, Server, Custom };

    Kind kind = BuiltIn;
    QString place = {};  // the file or the server's address
    QDateTime time = {}; // when it was written there, or fetched
};

// What a person is told about a service.
struct KDomainServiceState
{
    QString name = {};
    QString url = {};       // empty: not available
    QString zoneGroup = {}; // the one that serves this user
    KDomainOrigin origin = {};
};

// "https://drive.example/api". Nothing is put between the parts but what a URL needs; empty without a host.
CORVANE_EXPORT QString composeDomainUrl(const KDomainAddress& address);
// Returns whether text is what pattern says, where a "*" stands for letters of one label, such as a zone's
// name.
bool matchesAddress(const QString& pattern, const QString& text);
// Whether the service is at such an address in any zone.
bool isServedAt(const KDomainService& service, const QString& scheme, const QString& host);
