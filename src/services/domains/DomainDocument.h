#pragma once

#include "platform/Export.h"
#include "services/domains/DomainRecords.h"

#include <QByteArray>
#include <QList>

#include <optional>

class QJsonObject;
class QJsonValue;

// Domain configurations come in two dialects, which differ in how a service lists its addresses. Each can
// tell from a service that the document is written in the other one.
enum class DomainDialect {
    V6Only,
    V6First,
    V7First, // zone groups aren't read
};

// A domain configuration as it was written, before it joins what is known already.
struct CORVANE_TEST_EXPORT DomainDocument
{
    // A service that stands for another one, with more path behind it.
    struct Alias
    {
        QString name;
        QString target;
        QString path;
    };

    // False when the bytes aren't a JSON object.
    static std::optional<DomainDocument> read(const QByteArray& json, DomainDialect dialect);

    QString version;
    QList<KDomainService> services;
    QList<KDomainZoneGroup> zoneGroups;
    QList<Alias> aliases;
    qint64 cacheControl = 0; // seconds for which a copy is fresh; 0 or less: not said
    std::optional<bool> isPrivate;
    std::optional<bool> isPrivateV7;
    QByteArray encryption; // the public parameters of encrypted requests, as JSON; empty: not said
};

// What a private deployment says about encryption before it gives out its configuration.
struct CORVANE_TEST_EXPORT DomainEntry
{
    bool isEncryption = false;
    QString algorithm = "AES256";
    QString publicKey;
    QString encryptionMode = "0"; // "0": the configuration comes unencrypted

    // False when the document isn't a whole entry; what it does say is taken all the same.
    bool read(const QByteArray& json);
};

// An address object ("host", "scheme", "port", ...); empty without a host.
KDomainAddress readDomainAddress(const QJsonValue& address);

// The configuration with "isPrivateV7" in each of its applications. False, with out unchanged, when it isn't
// a JSON object.
CORVANE_EXPORT bool injectIsPrivateV7(const QByteArray& json, bool isPrivateV7, QByteArray& out);
