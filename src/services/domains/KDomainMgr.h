#pragma once

#include "platform/Export.h"

#include <QObject>
#include <QStringList>

#include <functional>

class KDomainMgrPrivate;
class KEncryptionInfo;

// Tells which address answers for a service. The application object owns one (KCoreApplication::getDomainMgr)
// and, in one edition of the product, a second one for purchases. Questions may come from any thread.
class CORVANE_EXPORT KDomainMgr : public QObject
{
    Q_OBJECT

public:
    // A configuration of the program's own: a local file and the address of newer ones.
    KDomainMgr(const QString& localConfigPath, const QString& configUrl, QObject* parent);
    explicit KDomainMgr(QObject* parent = nullptr);
    ~KDomainMgr() override;

    // The base address of a service without a final slash; empty when nobody knows it.
    QString getDomainUrl(const QString& service) const;
    QString getDomainUrl(const QString& service, const QString& zone) const;
    QString getAccountUrl() const;
    QString getDriveUrl() const;
    QString getSecuritydocUrl() const;
    QString getVipApiUrl() const;

    // The service whose base address is exactly this one.
    QString getServiceName(const QString& url) const;
    QString getZoneGroup(const QString& zone) const;
    QStringList getDomainAddressKeys() const;
    QString getOnlineConfigPath() const;

    // Whether the suite talks to a private deployment.
    bool isIntranet() const;
    bool isIntranetV7() const;
    bool isUseCustomDomain() const;
    bool isDomainCfgLoad() const;

    int getConfigEncryptMode() const;
    // Null as long as no configuration has told.
    KEncryptionInfo* getEncryption() const;

    QString getUserDomainUrlFromCache(const QString& userId, const QString& service) const;
    QString parseKeyFromCookie(const QString& cookie, const QString& key) const;

    void updateDomain(bool force, bool switchLocal);
    void updateAccountDomain(const QString& userId, const QString& companyId, const QString& coaId,
                             std::function<void()> finished);

    // Replaces the configuration by one for the addresses in a comma-separated list.
    bool setCustomDomain(const QString& urls, const QString& contents, QString& cachePath);
    bool loadCustomDomainCache(const QString& urls);
    bool removeCustomDomainCache(const QString& urls);
    void clearCustomDomain();

    // Encrypts a request as the suite's services want it; the longer form also tells host and API path to
    // use.
    bool encryptHttpData(const QByteArray& host, const QByteArray& apiPath, const QByteArray& query,
                         const QByteArray& method, const QByteArray& body, QString& algorithm,
                         QString& encryptionParameters, QString& apiParameters, QString& encryptedBody) const;
    bool encryptHttpData(const QByteArray& host, const QByteArray& apiPath, const QByteArray& query,
                         const QByteArray& method, const QByteArray& body, QString& algorithm,
                         QString& encryptionParameters, QString& apiParameters, QString& encryptedBody,
                         QString& usedHost, QString& usedApiPath) const;
    bool decryptData(const QByteArray& data, QByteArray& plain) const;
    bool getPrivateKeys(QString& key, QString& initializationVector) const;

Q_SIGNALS:
    void configUpdated();
    void sigEncryptConfigReady();
    void configsCheckFinished(bool ok, bool changed);

private:
    Q_SLOT void onEncryptConfigReady();

    KDomainMgrPrivate* const d; // a child of this object
};
