#pragma once

#include "platform/Export.h"

#include <QByteArray>
#include <QMap>
#include <QString>

class KDomainMgrPrivate;

// How requests to the suite's services are encrypted, and which services want it. Owned by the domain
// manager.
class CORVANE_EXPORT KEncryptionInfo
{
public:
    explicit KEncryptionInfo(KDomainMgrPrivate* owner = nullptr);

    QString getAlgorithm() const;
    QString getPublicKey() const;
    // By the service's base address, and by its name.
    bool getEncryptionByHost(const QString& url) const;
    bool getEncryptionByService(const QString& service) const;

    void updateEncryption(QByteArray json, const QMap<QString, bool>& encryptionByUrl);

private:
    QString m_algorithm;
    QString m_publicKey;
    QMap<QString, bool> m_encryptionByUrl;
    KDomainMgrPrivate* m_owner;
};
