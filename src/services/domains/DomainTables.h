#pragma once

#include "services/domains/DomainDocument.h"

#include <QHash>

// The merged content of all configurations that have been read. Entries of later ones replace those with the
// same name.
struct DomainTables
{
    QMap<QString, KDomainService> services;
    QMap<QString, KDomainZoneGroup> zoneGroups;
    QHash<QString, KDomainOrigin> origins; // keyed by service
    QString version;                       // that of the last configuration with services
    qint64 cacheControl = 24 * 60 * 60;    // in seconds
    QByteArray encryptionJson;
    bool isPrivate = false;
    bool isPrivateV7 = false;

    void merge(const DomainDocument& document, const KDomainOrigin& origin);
};
