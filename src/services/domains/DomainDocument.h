#pragma once

#include "platform/Export.h"
#include "services/domains/DomainRecords.h"

#include <QByteArray>
#include <QList>

#include <optional>

class QJsonObject;
class QJsonValue;

// The formats of domain configurations, which differ in how a service lists its addresses. With V6First and
// V7First, a service in the other format is detected and read too.
enum class DomainDialect {
    V6Only,
    V6First,
    V7First, // zone groups are ignored
};

// The content of one domain configuration, before it is merged with the others.
struct CORVANE_TEST_EXPORT DomainDocument
{
    // Another name for a service, with a path that is appended to its address.
    struct Alias
    {
        QString name;
        QString target;
        QString path;
    };

    // Returns nothing if `json` isn't a JSON object.
    static std::optional<DomainDocument> read(const QByteArray& json, DomainDialect dialect);

    QString version;
    QList<KDomainService> services;
    QList<KDomainZoneGroup> zoneGroups;
    QList<Alias> aliases;
    qint64 cacheControl = 0; // for how many seconds a copy is valid, or 0 or less if the document doesn't say
    std::optional<bool> isPrivate;
    std::optional<bool> isPrivateV7;
    // The public parameters for encrypted requests, as JSON. Empty if the document has none.
    QByteArray encryption;
};

// The information about encryption that a private deployment provides before its configuration.
struct CORVANE_TEST_EXPORT DomainEntry
{
    bool isEncryption = false;
    QString algorithm = "AES256";
    QString publicKey;
    QString encryptionMode = "0"; // "0" if the configuration isn't encrypted

    // Reads the values that the document contains. Returns false if it is incomplete.
    bool read(const QByteArray& json);
};

// Reads an address object ("host", "scheme", "port" and others). Returns an empty address if it has no host.
KDomainAddress readDomainAddress(const QJsonValue& address);

// Adds "isPrivateV7" to each application of the configuration. If `json` isn't a JSON object, returns false
// and leaves `out` unchanged.
CORVANE_EXPORT bool injectIsPrivateV7(const QByteArray& json, bool isPrivateV7, QByteArray& out);
