#pragma once

#include "services/domains/KOnlineDomainConfigBase.h"

// The service addresses that belong to the account's company or region. Starts with those of the account that
// was last signed in, then follows the account client.
class KAccountRegionDomainConfig : public KOnlineDomainConfigBase
{
    Q_OBJECT

public:
    // Stores the IDs of the account whose configuration was last loaded, for all programs of the suite.
    static void saveUserDomainParams(const QString& userId, const QString& companyId, const QString& coaId);
    static bool readUserDomainParams(const QString& userId, QString& companyId, QString& coaId);
    static QStringList accountRegionConfigUrls(const QString& coaId, const QString& companyId);

    bool initConfig() override;

    // Loads the configuration for an account's IDs. For the same user, an empty ID leaves the previous one
    // unchanged. Calls `finished` when it is known whether there is a configuration.
    void updateAccountRegionDomainConfig(const QString& userId, const QString& companyId,
                                         const QString& coaId, std::function<void()> finished);
    // Deletes the cached configuration of a comma-separated list of addresses.
    void slot_removeAccountCustomDomainCache(const QString& urls);

protected:
    QString lastUpdateKey() const override { return "KAccountRegionDomainLastUpdate_" + m_userId; }

private Q_SLOTS:
    void slot_currentAccountInfoChanged();

private:
    void loadFirstAccount();
    void followAccount();
    void take(const QString& userId, const QString& companyId, const QString& coaId,
              std::function<void()> finished);
    void slot_delayInit();

    QString m_userId;
    QString m_coaId;
    QString m_companyId;
};
