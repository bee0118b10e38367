#pragma once

#include "platform/Export.h"

#include <QByteArray>
#include <QMap>
#include <QString>

#include <mutex>

class KDomainMgrPrivate;

// How requests to the suite's services are encrypted, and which services want it. The domain manager owns one
// and changes it with every configuration; a copy stays as it is. It may be asked from any thread.
class CORVANE_EXPORT KEncryptionInfo
{
public:
    explicit KEncryptionInfo(KDomainMgrPrivate* owner = nullptr);
    KEncryptionInfo(const KEncryptionInfo& other);
    KEncryptionInfo& operator=(const KEncryptionInfo& other);

    QString getAlgorithm() const;
    QString getPublicKey() const;
    // By the service's base address, and by its name, which only works while the domain manager lives.
    bool getEncryptionByHost(const QString& url) const;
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
