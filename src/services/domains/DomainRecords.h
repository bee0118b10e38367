#pragma once

#include "platform/Export.h"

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

// "https://drive.example/api". Nothing is put between the parts but what a URL needs; empty without a host.
CORVANE_EXPORT QString composeDomainUrl(const KDomainAddress& address);
