#include "services/domains/DomainDocument.h"

#include <QJsonArray>
#include <QJsonDocument>
#include <QJsonObject>
#include <QRegularExpression>

#include <algorithm>

namespace {

constexpr double LongestCacheControl = 1e12;

std::optional<QJsonObject> objectOf(const QByteArray& json)
{
    QJsonParseError error;
    const QJsonDocument document = QJsonDocument::fromJson(json, &error);
    if (error.error != QJsonParseError::NoError || !document.isObject())
        return {};
    return document.object();
}

void addAddress(KDomainService& service, const QString& zoneGroup, const QJsonValue& json)
{
    const KDomainAddress address = readDomainAddress(json);
    if (!address.host.isEmpty())
        service.zones.insert(zoneGroup, address);
}

using Services = std::optional<QList<KDomainService>>;

// Reads the services in the V6 format. If the other format is allowed too and the document uses it, returns
// nothing.
Services readV6Services(const QJsonArray& services, bool isOtherDialectKnown)
{
    QList<KDomainService> result;
    for (const QJsonValue& value : services) {
        const QJsonObject json = value.toObject();
        KDomainService service{
            json[u"name"].toString(), {}, json[u"routeBy"].toString(), json[u"description"].toString()};
        if (service.name.isEmpty())
            continue;
        if (isOtherDialectKnown && !json.contains("servings"))
            return {};
        for (const QJsonValue& serving : json[u"servings"].toArray()) {
            const QString zoneGroup = serving[u"zoneGroup"].toString();
            if (!zoneGroup.isEmpty())
                addAddress(service, zoneGroup, serving[u"addresses"][u"ROOT"]);
        }
        result << service;
    }
    return result;
}

Services readV7Services(const QJsonArray& services, bool isOtherDialectKnown)
{
    QList<KDomainService> result;
    for (const QJsonValue& value : services) {
        const QJsonObject json = value.toObject();
        KDomainService service{
            json[u"name"].toString(), {}, json[u"route_by"].toString(), json[u"description"].toString()};
        if (service.name.isEmpty())
            continue;
        if (isOtherDialectKnown && !json.contains("serving"))
            return {};
        const QJsonValue serving = json[u"serving"];
        if (serving.isObject()) {
            const QString zoneGroup = serving[u"zone_group"].toString();
            if (zoneGroup.isEmpty())
                continue;
            addAddress(service, zoneGroup, serving[u"addresses"][u"root"]);
        }
        result << service;
    }
    return result;
}

QList<KDomainService> readServices(const QJsonArray& services, DomainDialect dialect)
{
    if (dialect == DomainDialect::V6Only)
        return *readV6Services(services, false);
    const bool isV7First = dialect == DomainDialect::V7First;
    Services result = isV7First ? readV7Services(services, true) : readV6Services(services, true);
    if (!result)
        result = isV7First ? readV6Services(services, false) : readV7Services(services, false);
    return *result;
}

QList<KDomainZoneGroup> readZoneGroups(const QJsonArray& zoneGroups)
{
    QList<KDomainZoneGroup> result;
    for (const QJsonValue& json : zoneGroups) {
        KDomainZoneGroup group{
            json[u"id"].toString(), json[u"name"].toString(), json[u"description"].toString(), {}};
        for (const QJsonValue& zone : json[u"zones"].toArray()) {
            if (!zone.toString().isEmpty())
                group.zones << zone.toString();
        }
        if (!group.id.isEmpty() && !group.zones.isEmpty())
            result << group;
    }
    return result;
}

void readFlag(const QJsonValue& json, std::optional<bool>& flag)
{
    if (json.isBool())
        flag = json.toBool();
}

void readApplication(const QJsonObject& application, DomainDocument& document)
{
    // The smallest value is used. A value of 0 discards the previous ones.
    const auto cacheControl = qint64(
        std::clamp(application[u"cacheControl"].toDouble(), -LongestCacheControl, LongestCacheControl));
    if (document.cacheControl == 0 || cacheControl < document.cacheControl)
        document.cacheControl = cacheControl;

    for (const QJsonValue& map : application[u"maps"].toArray())
        document.aliases << DomainDocument::Alias{map[u"name"].toString(), map[u"target"].toString(),
                                                  map[u"path"].toString()};
    readFlag(application[u"isPrivate"], document.isPrivate);
    readFlag(application[u"isPrivateV7"], document.isPrivateV7);
    if (application[u"encryption"].isObject())
        document.encryption = QJsonDocument(application[u"encryption"].toObject()).toJson();
}

// Returns the text between the first and last line of a PEM public key, or an empty string if text isn't one.
QString keyInPem(const QString& text)
{
    static const QRegularExpression pem(
        "\\A\\s*-----BEGIN PUBLIC KEY-----([A-Za-z0-9+/=\\s]+)-----END PUBLIC KEY-----\\s*\\z");
    return pem.match(text).captured(1).trimmed();
}

} // namespace

std::optional<DomainDocument> DomainDocument::read(const QByteArray& json, DomainDialect dialect)
{
    const std::optional<QJsonObject> object = objectOf(json);
    if (!object)
        return {};
    DomainDocument document;
    document.version = object->value("version").toString();
    document.services = readServices(object->value("services").toArray(), dialect);
    if (dialect != DomainDialect::V7First)
        document.zoneGroups = readZoneGroups(object->value("zoneGroups").toArray());
    for (const QJsonValue& application : object->value("applications").toArray()) {
        if (application.isObject())
            readApplication(application.toObject(), document);
    }
    return document;
}

bool DomainEntry::read(const QByteArray& json)
{
    const std::optional<QJsonObject> object = objectOf(json);
    if (!object || !object->value("encryption").isObject())
        return false;
    const QJsonObject encryption = object->value("encryption").toObject();
    isEncryption = encryption[u"is_encryption"].toBool();
    algorithm = encryption[u"algorithm"].toString();

    const QString key =
        keyInPem(QString::fromUtf8(QByteArray::fromBase64(encryption[u"public_key"].toString().toUtf8())));
    if (key.isEmpty())
        return false;
    publicKey = key;
    if (!object->value("entry_json_config").isObject())
        return false;
    encryptionMode = object->value("entry_json_config").toObject()["encryption_mode"].toString();
    return true;
}

KDomainAddress readDomainAddress(const QJsonValue& address)
{
    KDomainAddress result;
    result.host = address[u"host"].toString();
    if (result.host.isEmpty())
        return {};
    result.scheme = address[u"scheme"].toString();
    result.path = address[u"path"].toString();
    result.port = address[u"port"].toInt();
    result.encryption = address[u"encryption"].toBool();
    result.insecure = address[u"insecure"].toBool();
    return result;
}

bool injectIsPrivateV7(const QByteArray& json, bool isPrivateV7, QByteArray& out)
{
    std::optional<QJsonObject> object = objectOf(json);
    if (!object)
        return false;
    if (object->value("applications").isArray()) {
        QJsonArray applications;
        for (const QJsonValue& value : object->value("applications").toArray()) {
            if (!value.isObject())
                continue;
            QJsonObject application = value.toObject();
            application["isPrivateV7"] = isPrivateV7;
            applications << application;
        }
        object->insert("applications", applications);
    }
    out = QJsonDocument(*object).toJson();
    return true;
}
