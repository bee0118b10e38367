#pragma once

#include "platform/Export.h"
#include "services/domains/DomainRecords.h"

#include <QObject>

#include <functional>
#include <memory>

// Whether addresses come from KDomainConfigsMgr; the product decides it once a process.
CORVANE_EXPORT bool isUsingNewConfigMgr();

// Resolves services through a chain of configurations, of which the first that knows the service in a zone
// group answers. The domain manager owns it and connects its signals before initConfigs. It lives on the GUI
// thread; the domain manager asks it from any thread, under its own mutex.
class CORVANE_EXPORT KDomainConfigsMgr : public QObject
{
    Q_OBJECT

public:
    explicit KDomainConfigsMgr(QObject* parent = nullptr);
    ~KDomainConfigsMgr() override;

    void initConfigs();

    // An empty zone group means "DEFAULT". Empty when nobody knows the service there.
    KDomainAddress getDomainAddress(const QString& service, const QString& zoneGroup);
    // The same by what is stored for a user, who need not be the current one.
    KDomainAddress getUserDomainAddress(const QString& userId, const QString& service,
                                        const QString& zoneGroup);

    // Whether any source has a service there.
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
