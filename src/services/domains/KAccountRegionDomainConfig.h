#pragma once

#include "services/domains/KOnlineDomainConfigBase.h"

// The addresses that an account's company or region has of its own. It begins with those of the account that
// was signed in last and then follows the account client.
class KAccountRegionDomainConfig : public KOnlineDomainConfigBase
{
    Q_OBJECT

public:
    // The identifiers of the last account whose configuration was loaded, for all programs of the suite.
    static void saveUserDomainParams(const QString& userId, const QString& companyId, const QString& coaId);
    static bool readUserDomainParams(const QString& userId, QString& companyId, QString& coaId);
    static QStringList accountRegionConfigUrls(const QString& coaId, const QString& companyId);

    bool initConfig() override;

    // Follows the account to other identifiers. Identifiers that are empty are left unchanged for the same
    // user. Calls finished when it is known whether there is a configuration.
    void updateAccountRegionDomainConfig(const QString& userId, const QString& companyId,
                                         const QString& coaId, std::function<void()> finished);
    // The copy for a comma-separated list of addresses.
    void slot_removeAccountCustomDomainCache(const QString& urls);

protected:
    QString lastUpdateKey() const override { return "KAccountRegionDomainLastUpdate_" + m_userId; }

private Q_SLOTS:
    void slot_currentAccountInfoChanged();

private:
    void loadDefaultAccount();
    void take(const QString& userId, const QString& companyId, const QString& coaId,
              std::function<void()> finished);
    void slot_delayInit();

    QString m_userId;
    QString m_coaId;
    QString m_companyId;
};
