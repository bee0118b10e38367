#pragma once

#include "services/domains/DomainDocument.h"

#include <QHash>

// What is known from all configurations read so far. A later one adds to it and replaces what has the same
// name.
struct DomainTables
{
    QMap<QString, KDomainService> services;
    QMap<QString, KDomainZoneGroup> zoneGroups;
    QHash<QString, KDomainOrigin> origins; // by service
    QString version;                       // of the last configuration that had services
    qint64 cacheControl = 24 * 60 * 60;    // seconds
    QByteArray encryptionJson;
    bool isPrivate = false;
    bool isPrivateV7 = false;

    void merge(const DomainDocument& document, const KDomainOrigin& origin);
};
