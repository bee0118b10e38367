#pragma once

#include "platform/Export.h"
#include "services/domains/DomainRecords.h"

#include <QObject>
#include <QStringList>

#include <functional>

class KDomainMgrPrivate;
class KEncryptionInfo;

// Provides the addresses of the suite's services. Owned by the application object, see
// KCoreApplication::getDomainMgr(); one edition of the product has a second one for purchases. Lives on the
// GUI thread, wherever it is created. Thread-safe. The first call reads the configuration.
class CORVANE_EXPORT KDomainMgr : public QObject
{
    Q_OBJECT

public:
    // Uses a program's own configuration: a local file and the address of its updates.
    KDomainMgr(const QString& localConfigPath, const QString& configUrl, QObject* parent);
    explicit KDomainMgr(QObject* parent = nullptr);
    ~KDomainMgr() override;

    // Returns the service's base address, or an empty string if no configuration has it.
    QString getDomainUrl(const QString& service) const;
    // Returns the service's base address, with `zone` in place of "*".
    QString getDomainUrl(const QString& service, const QString& zone) const;
    QString getAccountUrl() const;
    QString getDriveUrl() const;
    QString getSecuritydocUrl() const;
    QString getVipApiUrl() const;

    // Returns the service whose base address is, or was, exactly `url`.
    QString getServiceName(const QString& url) const;
    // Returns the zone group that the zone belongs to.
    QString getZoneGroup(const QString& zone) const;
    // Returns the names of all services.
    QStringList getDomainAddressKeys() const;
    // Returns whether any service currently has this scheme and host, in any zone.
    bool isServiceHost(const QString& scheme, const QString& host) const;
    // Returns all services for display, with their addresses and the places from which they were read.
    QList<KDomainServiceState> getServiceStates() const;
    // Returns the path of the cached configuration from the servers.
    QString getOnlineConfigPath() const;

    // Returns whether the suite uses the servers of a private deployment.
    bool isIntranet() const;
    // Returns whether the suite uses the servers of a private deployment of the V7 generation.
    bool isIntranetV7() const;
    // Returns whether a custom configuration is used, see setCustomDomain().
    bool isUseCustomDomain() const;
    // Returns whether the servers have been checked. Used by products with several networks.
    bool isDomainCfgLoad() const;

    // Returns the encryption mode of the configuration, or 0 if it isn't encrypted.
    int getConfigEncryptMode() const;
    // Returns the encryption settings, or null until a configuration contains them.
    KEncryptionInfo* getEncryption() const;

    // Returns the service's address for a user, who needn't be the current one.
    QString getUserDomainUrlFromCache(const QString& userId, const QString& service) const;
    // Returns the text after the first "=" in the first part of `cookie` that begins with `key`.
    QString parseKeyFromCookie(const QString& cookie, const QString& key) const;

    // Updates the configuration after the program has started, if the cached one has expired. With `force`,
    // updates it anyway, but at most every five minutes. With switchLocal, switches to the next of several
    // local configurations instead.
    void updateDomain(bool force, bool switchLocal);
    // Loads the addresses for an account's company and region. Calls `finished` when that has ended.
    void updateAccountDomain(const QString& userId, const QString& companyId, const QString& coaId,
                             std::function<void()> finished);

    // Replaces the configuration with `contents`, which the caller has downloaded from `urls`, a
    // comma-separated list. The configuration is cached for these addresses until it is removed.
    bool setCustomDomain(const QString& urls, const QString& contents, QString& cachePath);
    // Uses the custom configuration that is cached for `urls`, see setCustomDomain(). Returns false if there
    // is none.
    bool loadCustomDomainCache(const QString& urls);
    // Deletes the custom configuration that is cached for `urls`, see setCustomDomain().
    bool removeCustomDomainCache(const QString& urls);
    // Uses the normal configuration again.
    void clearCustomDomain();

    // Encrypts a request for the suite's gateways. If encryptionParameters isn't empty, its value is reused.
    bool encryptHttpData(const QByteArray& host, const QByteArray& apiPath, const QByteArray& query,
                         const QByteArray& method, const QByteArray& body, QString& algorithm,
                         QString& encryptionParameters, QString& apiParameters, QString& encryptedBody) const;
    // Encrypts a request for the suite's gateways, and returns the host and API path to use in usedHost and
    // usedApiPath.
    bool encryptHttpData(const QByteArray& host, const QByteArray& apiPath, const QByteArray& query,
                         const QByteArray& method, const QByteArray& body, QString& algorithm,
                         QString& encryptionParameters, QString& apiParameters, QString& encryptedBody,
                         QString& usedHost, QString& usedApiPath) const;
    // Decrypts a response. Returns false until a request has been encrypted.
    bool decryptData(const QByteArray& data, QByteArray& plain) const;
    // Returns the key of this process. Returns false until a request has been encrypted.
    bool getPrivateKeys(QString& key, QString& initializationVector) const;

Q_SIGNALS:
    // Emitted when service addresses may have changed.
    void configUpdated();
    // Emitted when the configuration of the encryption is available.
    void sigEncryptConfigReady();
    // Emitted when the servers have been checked. isSwitched is true if another server is used now,
    // isReloaded if its configuration has been requested.
    void configsCheckFinished(bool isSwitched, bool isReloaded);

private:
    KDomainMgrPrivate* const d; // a child of this object
};
