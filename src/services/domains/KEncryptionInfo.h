#pragma once

#include "platform/Export.h"

#include <QByteArray>
#include <QMap>
#include <QString>

#include <mutex>

class KDomainMgrPrivate;

// Describes how requests to the suite's services are encrypted, and which services require it. Owned by the
// domain manager, which updates it with every configuration; a copy doesn't change. Thread-safe.
class CORVANE_EXPORT KEncryptionInfo
{
public:
    explicit KEncryptionInfo(KDomainMgrPrivate* owner = nullptr);
    KEncryptionInfo(const KEncryptionInfo& other);
    KEncryptionInfo& operator=(const KEncryptionInfo& other);

    QString getAlgorithm() const;
    QString getPublicKey() const;
    // Returns whether the service with this base address requires encryption.
    bool getEncryptionByHost(const QString& url) const;
    // Returns whether the service with this name requires encryption. Works only while the domain manager
    // exists.
    bool getEncryptionByService(const QString& service) const;

    void updateEncryption(QByteArray json, const QMap<QString, bool>& encryptionByUrl);

private:
    struct Values
    {
        QString algorithm;
        QString publicKey;
        QMap<QString, bool> encryptionByUrl;
    };
    Values values() const;
    void setValues(const Values& values);

    mutable std::mutex m_mutex;
    Values m_values;
    KDomainMgrPrivate* m_owner;
};
