#pragma once

#include "platform/Export.h"
#include "services/account/AccountInterfaces.h"

#include <QObject>

namespace kacctoutsdk {

// Lets the account add-on switch the suite to the servers of the account's company. Owned by the account
// client.
class CORVANE_EXPORT KDomainMgrProxy : public QObject, public IDomainMgrProxy
{
    Q_OBJECT

public:
    using QObject::QObject;

    bool setCustomDomain(const QString& configUrls, const QString& config, QString& cachePath) override;
    bool loadCustomDomain(const QString& configUrls) override;
    void clearCustomDomain() override;
    bool removeCustomDomain(const QString& configUrls) override;
    bool isUseCustomDomain() override;
    // Returns the addresses that were last requested, even if switching to them failed.
    QString customDomain() override;
    QString getDomainUrl(const QString& service) override;

private:
    QString m_configUrls;
};

} // namespace kacctoutsdk
