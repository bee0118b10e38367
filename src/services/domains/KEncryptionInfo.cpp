#include "services/domains/KEncryptionInfo.h"

#include "services/domains/DomainRecords.h"
#include "services/domains/KDomainMgrPrivate.h"

#include <QJsonDocument>

#include <algorithm>

KEncryptionInfo::KEncryptionInfo(KDomainMgrPrivate* owner)
    : m_owner(owner)
{}

KEncryptionInfo::KEncryptionInfo(const KEncryptionInfo& other)
    : m_values(other.values())
    , m_owner(other.m_owner)
{}

KEncryptionInfo& KEncryptionInfo::operator=(const KEncryptionInfo& other)
{
    setValues(other.values());
    m_owner = other.m_owner;
    return *this;
}

KEncryptionInfo::Values KEncryptionInfo::values() const
{
    const std::lock_guard lock(m_mutex);
    return m_values;
}

void KEncryptionInfo::setValues(const Values& values)
{
    const std::lock_guard lock(m_mutex);
    m_values = values;
}

QString KEncryptionInfo::getAlgorithm() const
{
    return values().algorithm;
}

QString KEncryptionInfo::getPublicKey() const
{
    return values().publicKey;
}

bool KEncryptionInfo::getEncryptionByHost(const QString& url) const
{
    const QMap<QString, bool> known = values().encryptionByUrl;
    if (known.contains(url))
        return known[url];
    // The address can be one for all zones.
    return std::any_of(known.keyValueBegin(), known.keyValueEnd(), [&url](const auto& entry) {
        return entry.second && entry.first.contains('*') && matchesAddress(entry.first, url);
    });
}

bool KEncryptionInfo::getEncryptionByService(const QString& service) const
{
    return m_owner && m_owner->resolveService(service).address.encryption;
}

void KEncryptionInfo::updateEncryption(QByteArray json, const QMap<QString, bool>& encryptionByUrl)
{
    QJsonParseError error;
    const QJsonDocument document = QJsonDocument::fromJson(json, &error);
    if (error.error == QJsonParseError::NoError)
        setValues({document["algorithm"].toString(), document["publicKey"].toString(), encryptionByUrl});
}
