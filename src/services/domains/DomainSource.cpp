#include "services/domains/DomainSource.h"

#include "platform/krt/kcmc.h"
#include "runtime/ciphers/ConfigurationCipher.h"
#include "runtime/ciphers/KRsaEncrypt.h"
#include "services/domains/DomainDocument.h"

#include <QCryptographicHash>
#include <QFile>
#include <QFileInfo>
#include <QJsonArray>
#include <QJsonDocument>
#include <QJsonObject>

namespace {

constexpr int SignatureDigits = 512;
constexpr int TrailerSize = SignatureDigits + 2; // with the line break and semicolon before it

QByteArray digestOf(const QByteArray& data)
{
    return QCryptographicHash::hash(data, QCryptographicHash::Md5).toHex().toUpper();
}

KDomainService readService(const QJsonValue& json, bool keepsEmptyScheme)
{
    KDomainService service{
        json["name"].toString(), {}, json["routeBy"].toString(), json["description"].toString()};
    for (const QJsonValue& serving : json["servings"].toArray()) {
        const QString zoneGroup = serving["zoneGroup"].toString();
        KDomainAddress address = readDomainAddress(serving["addresses"]["ROOT"]);
        if (address.scheme.isEmpty() && !address.host.isEmpty() && !keepsEmptyScheme)
            address.scheme = "https";
        // An address without a host means that the service isn't available in the zone group, so other
        // configurations aren't asked.
        service.zones.insert(zoneGroup.isEmpty() ? "DEFAULT" : zoneGroup, address);
    }
    return service;
}

QJsonObject plainObject(const QByteArray& data, bool isEncrypted)
{
    const QByteArray json =
        isEncrypted ? QByteArray::fromStdString(decryptUrlSafeBase64Text(data.toStdString())) : data;
    return QJsonDocument::fromJson(json).object();
}

} // namespace

bool verifyConfigSign(const KDomainConfigSignInfo& signInfo, QByteArray& data)
{
    switch (signInfo.mode) {
    case KDomainConfigSignInfo::Unsigned:
        return true;
    case KDomainConfigSignInfo::Digest:
        return !signInfo.sign.isEmpty() && digestOf(data) == signInfo.sign.toLatin1();
    case KDomainConfigSignInfo::Trailer:
        break;
    }
    if (data.size() < TrailerSize)
        return false;
    const QString key = krt::kcmc::value("DomainConfigSigning", "PublicKey");
    if (!rsaVerifyHexSignature(key.toStdString(), digestOf(data.chopped(SignatureDigits)).toStdString(),
                               data.right(SignatureDigits).toStdString()))
        return false;
    data.chop(TrailerSize);
    return true;
}

bool parseDomainConfig(QByteArray data, bool isEncrypted, bool isVerified,
                       const KDomainConfigSignInfo& signInfo, bool keepsEmptyScheme, DomainServices& services)
{
    if (isVerified && !verifyConfigSign(signInfo, data))
        return false;
    DomainServices read;
    for (const QJsonValue& json : plainObject(data, isEncrypted)["services"].toArray()) {
        const KDomainService service = readService(json, keepsEmptyScheme);
        if (!service.name.isEmpty())
            read.insert(service.name, service);
    }
    if (read.isEmpty())
        return false;
    services = read;
    return true;
}

quint64 readCacheControl(const QString& path, bool isEncrypted)
{
    QFile file(path);
    if (!file.open(QFile::ReadOnly))
        return 0;
    quint64 seconds = 0;
    for (const QJsonValue& application : plainObject(file.readAll(), isEncrypted)["applications"].toArray()) {
        const auto value = quint64(qBound(0.0, application["cacheControl"].toDouble(), 1e12));
        if (seconds == 0 || value < seconds)
            seconds = value;
    }
    return seconds;
}

QString cacheSignKey(const QString& cacheFilePath)
{
    return "vekoffice/common/DomainMgr/CfgSign/" + QFileInfo(cacheFilePath).fileName();
}
