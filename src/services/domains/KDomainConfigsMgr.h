#pragma once

#include "platform/Export.h"
#include "services/domains/DomainRecords.h"

#include <QObject>

#include <functional>
#include <memory>

// Returns whether the product gets its service addresses from KDomainConfigsMgr. The result doesn't change
// while the process runs.
CORVANE_EXPORT bool isUsingNewConfigMgr();

// Finds service addresses in a chain of configurations. The first one that has the service in a zone group is
// used. Owned by the domain manager, which connects its signals before initConfigs(). Lives on the GUI
// thread; the domain manager calls it from any thread while it holds its mutex.
class CORVANE_EXPORT KDomainConfigsMgr : public QObject
{
    Q_OBJECT

public:
    explicit KDomainConfigsMgr(QObject* parent = nullptr);
    ~KDomainConfigsMgr() override;

    void initConfigs();

    // Returns the service's address, or an empty one if no configuration has it. An empty zoneGroup means
    // "DEFAULT".
    KDomainAddress getDomainAddress(const QString& service, const QString& zoneGroup);
    // Returns the service's address for a user, who needn't be the current one, from the user's cached
    // configuration.
    KDomainAddress getUserDomainAddress(const QString& userId, const QString& service,
                                        const QString& zoneGroup);

    // Returns whether a service of any configuration has the address.
    bool hasHost(const QString& scheme, const QString& host) const;

    // Returns all services that are known in the zone group "DEFAULT".
    QList<KDomainServiceState> getServiceStates() const;

    void updateAccountDomain(const QString& userId, const QString& companyId, const QString& coaId,
                             std::function<void()> finished);
    void removeAccountCustomDomainCache(const QString& urls);

Q_SIGNALS:
    void sig_configUpdated();
    void sig_configLocalMissing();
    void sig_configFileChanged(const QString& path);
    void sig_configCreateFailed(const QString& path);
    void sig_configOpenFailed(const QString& path);
    void sig_configWriteFailed(qint64 expectedSize, qint64 writtenSize, const QString& error);
    void sig_configContentsInvalid(const QByteArray& data);
    void sig_configDownloadFailed(const QString& url, int errorCode, int httpCode,
                                  const QString& description);
    void sig_updateAccountDomain(const QString& userId, const QString& companyId, const QString& coaId,
                                 std::function<void()> finished);
    void sig_removeAccountCustomDomainCache(const QString& urls);

private:
    void writeUsingDomainUrlChangedLog(const QString& service, const KDomainAddress& address);

    struct Private;
    std::unique_ptr<Private> d;
};
