#pragma once

#include "platform/Export.h"
#include "services/domains/DomainRecords.h"

#include <QObject>
#include <QStringList>

#include <functional>

class KDomainMgrPrivate;
class KEncryptionInfo;

// Tells which address answers for a service. The application object owns one (KCoreApplication::getDomainMgr)
// and, in one edition of the product, a second one for purchases. It lives on the GUI thread, wherever it is
// made; questions may come from any thread. The first one reads the configuration.
class CORVANE_EXPORT KDomainMgr : public QObject
{
    Q_OBJECT

public:
    // A configuration of the program's own: a local file and the address of newer ones.
    KDomainMgr(const QString& localConfigPath, const QString& configUrl, QObject* parent);
    explicit KDomainMgr(QObject* parent = nullptr);
    ~KDomainMgr() override;

    // The base address of a service as the configuration has it; empty when nobody knows it.
    QString getDomainUrl(const QString& service) const;
    // With the zone in place of the address's "*".
    QString getDomainUrl(const QString& service, const QString& zone) const;
    QString getAccountUrl() const;
    QString getDriveUrl() const;
    QString getSecuritydocUrl() const;
    QString getVipApiUrl() const;

    // The service whose base address is, or was, exactly this one.
    QString getServiceName(const QString& url) const;
    QString getZoneGroup(const QString& zone) const;
    QStringList getDomainAddressKeys() const;
    // Whether any service is at such an address now, in whichever zone.
    bool isServiceHost(const QString& scheme, const QString& host) const;
    // Every service with its address and where that was learnt, for people to look at.
    QList<KDomainServiceState> getServiceStates() const;
    // The copy of the servers' configuration.
    QString getOnlineConfigPath() const;

    // Whether the suite talks to a private deployment.
    bool isIntranet() const;
    bool isIntranetV7() const;
    bool isUseCustomDomain() const;
    // Whether the servers were asked, with several networks.
    bool isDomainCfgLoad() const;

    int getConfigEncryptMode() const;
    // Null as long as no configuration has told.
    KEncryptionInfo* getEncryption() const;

    QString getUserDomainUrlFromCache(const QString& userId, const QString& service) const;
    // What follows the first "=" of the first part that begins with the key.
    QString parseKeyFromCookie(const QString& cookie, const QString& key) const;

    // Once the program has started: fetches a newer configuration when the copy has expired or, at most every
    // five minutes, when forced to. Of several local configurations the next one may be chosen instead.
    void updateDomain(bool force, bool switchLocal);
    void updateAccountDomain(const QString& userId, const QString& companyId, const QString& coaId,
                             std::function<void()> finished);

    // Replaces the configuration by one that the caller has from the addresses in a comma-separated list. It
    // is kept for them until it is removed.
    bool setCustomDomain(const QString& urls, const QString& contents, QString& cachePath);
    bool loadCustomDomainCache(const QString& urls);
    bool removeCustomDomainCache(const QString& urls);
    void clearCustomDomain();

    // Encrypts a request as the suite's gateways want it; the longer form also tells host and API path to
    // use. Encryption parameters that are there already are used again.
    bool encryptHttpData(const QByteArray& host, const QByteArray& apiPath, const QByteArray& query,
                         const QByteArray& method, const QByteArray& body, QString& algorithm,
                         QString& encryptionParameters, QString& apiParameters, QString& encryptedBody) const;
    bool encryptHttpData(const QByteArray& host, const QByteArray& apiPath, const QByteArray& query,
                         const QByteArray& method, const QByteArray& body, QString& algorithm,
                         QString& encryptionParameters, QString& apiParameters, QString& encryptedBody,
                         QString& usedHost, QString& usedApiPath) const;
    // Reads the answer. Both fail until a request was encrypted.
    bool decryptData(const QByteArray& data, QByteArray& plain) const;
    bool getPrivateKeys(QString& key, QString& initializationVector) const;

Q_SIGNALS:
    void configUpdated();
    void sigEncryptConfigReady();
    // Whether another server than before answers, and whether it was asked for its configuration.
    void configsCheckFinished(bool isSwitched, bool isReloaded);

private:
    KDomainMgrPrivate* const d; // a child of this object
};
