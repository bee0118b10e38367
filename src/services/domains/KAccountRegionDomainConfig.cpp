/*
 * Follows the signed-in account and loads the online configuration that belongs to its company or
 * region. Changes of the account arrive in slot_currentAccountInfoChanged(), and take() compares
 * the new IDs with the current ones, clears what no longer applies and sets the addresses to load.
 * IDs are stored only after their configuration has loaded, and loadFirstAccount() uses them at
 * the next start while the account client can't report any yet.
 */
#include "services/domains/KAccountRegionDomainConfig.h"

#include "platform/krt/kcc.h"
#include "platform/krt/kcmc.h"
#include "platform/krt/settings.h"
#include "services/account/AccountClient.h"
#include "services/account/KAccountSdkProxy.h"
#include "services/domains/DomainFiles.h"

#include <QFile>
#include <QJsonDocument>
#include <QJsonObject>
#include <QUrl>

namespace {

constexpr char ParametersKey[] = "vekoffice/common/DomainMgr/userDomainParamsInfo";

} // namespace

void KAccountRegionDomainConfig::saveUserDomainParams(const QString& userId, const QString& companyId,
                                                      const QString& coaId)
{
    // There is one record for all users, so saving replaces that of the previous user.
    // readUserDomainParams() therefore compares the user ID.
    const QJsonObject ids{{"coa_id", coaId}, {"company_id", companyId}, {"user_id", userId}};
    krt::kcc::flushWrite(ParametersKey, QString::fromUtf8(QJsonDocument(ids).toJson(QJsonDocument::Compact)));
}

bool KAccountRegionDomainConfig::readUserDomainParams(const QString& userId, QString& companyId,
                                                      QString& coaId)
{
    const QByteArray text = krt::kcc::flushRead(ParametersKey).toString().toUtf8();
    const QJsonObject ids = QJsonDocument::fromJson(text).object();
    // A missing or unreadable record yields an empty user_id, which would match an empty userId
    // without the first test. On failure, the output parameters stay unchanged.
    if (userId.isEmpty() || ids["user_id"].toString() != userId)
        return false;
    coaId = ids["coa_id"].toString();
    companyId = ids["company_id"].toString();
    return true;
}

// Adds the same query to each configured address and leaves out empty IDs: "7" and "9" give
// "?coa_id=7&company_id=9", while an empty coaId gives "?company_id=9". The order of the two is
// part of the address, so it must stay the same for cached copies to be found.
QStringList KAccountRegionDomainConfig::accountRegionConfigUrls(const QString& coaId,
                                                                const QString& companyId)
{
    QString query;
    const auto add = [&query](const char* name, const QString& value) {
        // Ordinary IDs aren't changed by the encoding, so the cached copies of older versions are still
        // found.
        if (!value.isEmpty())
            query += (query.isEmpty() ? '?' : '&') + QString(name) + '=' + QUrl::toPercentEncoding(value);
    };
    add("coa_id", coaId);
    add("company_id", companyId);
    QStringList urls = krt::kcmc::value("AccountRegionDomainCfgUrl", "value").split(',', Qt::SkipEmptyParts);
    for (QString& url : urls)
        url += query;
    return urls;
}

bool KAccountRegionDomainConfig::initConfig()
{
    loadFirstAccount();
    // Connected immediately, because the account may change before the event loop runs again.
    if (corvane::accountService())
        followAccount();
    // Repeated later, because this function may run while the account client is being created.
    QMetaObject::invokeMethod(this, &KAccountRegionDomainConfig::slot_delayInit, Qt::QueuedConnection);
    return true;
}

void KAccountRegionDomainConfig::slot_delayInit()
{
    // Connecting a second time has no effect because of Qt::UniqueConnection. The slot is then
    // called directly, since a change before the connection existed would have been missed.
    followAccount();
    slot_currentAccountInfoChanged();
}

void KAccountRegionDomainConfig::followAccount()
{
    using kacctoutsdk::KAccountSdkProxy;
    const KAccountSdkProxy* const sdk = corvane::accountSdk();
    if (!sdk)
        return;
    for (const auto signal : {&KAccountSdkProxy::userInfoChanged, &KAccountSdkProxy::companyInfoChanged,
                              &KAccountSdkProxy::currentAccountChanged})
        connect(sdk, signal, this, &KAccountRegionDomainConfig::slot_currentAccountInfoChanged,
                Qt::UniqueConnection);
    // Updates the servers before receivers are notified of the new account.
    if (const QObject* const sdkObject = sdk->getInternealSdk())
        connect(sdkObject, SIGNAL(beforeAccountChanged()), this, SLOT(slot_currentAccountInfoChanged()),
                Qt::UniqueConnection);
}

void KAccountRegionDomainConfig::slot_currentAccountInfoChanged()
{
    kacctoutsdk::IAccount* const account = corvane::currentAccount();
    // Without a signed-in account, all IDs become empty, which also clears the configuration of
    // the previous account.
    if (!account || !account->isLogined())
        return take({}, {}, {}, {});
    const QString userId = account->userId();
    const QString companyId = account->currentCompanyId();
    const QString coaId = account->coaId();
    // An account that isn't available yet may still lack IDs. updateAccountRegionDomainConfig()
    // keeps the known ones in that case, whereas the call of take() below accepts empty IDs as the
    // truth.
    if (!account->isAvailable())
        return updateAccountRegionDomainConfig(userId, companyId, coaId, {});
    take(userId, companyId, coaId, {});
    // Forgets the servers of a company that the user has left, so that they aren't used at the next start.
    QString lastCompanyId, lastCoaId;
    // Writes only if the record belongs to this user and still has an ID, so that repeated signals
    // don't cause repeated writes.
    if (companyId.isEmpty() && coaId.isEmpty() && readUserDomainParams(userId, lastCompanyId, lastCoaId) &&
        !(lastCompanyId.isEmpty() && lastCoaId.isEmpty()))
        saveUserDomainParams(userId, {}, {});
}

// Loads the configuration of the account that is signed in. Uses the IDs of the last start until the account
// client reports them.
void KAccountRegionDomainConfig::loadFirstAccount()
{
    kacctoutsdk::IAccount* const account = corvane::currentAccount();
    // If the service exists and has either no account or an available one, its answer is final.
    // Otherwise the stored IDs bridge the time until the client reports.
    if (corvane::accountService() && (!account || account->isAvailable()))
        return slot_currentAccountInfoChanged();
    const QString login = krt::kcmc::support("InternationalLogin") ? "default_international" : "default";
    const QVariant lastUser = krt::KPluginsSettings().value("kaccountsdk/" + login + "/data/Default");
    // Without an account object, the user is the last one in the account client's settings.
    const QString userId = account ? account->userId() : lastUser.toString();
    QString companyId, coaId;
    if (readUserDomainParams(userId, companyId, coaId))
        updateAccountRegionDomainConfig(userId, companyId, coaId, {});
}

void KAccountRegionDomainConfig::updateAccountRegionDomainConfig(const QString& userId,
                                                                 const QString& companyId,
                                                                 const QString& coaId,
                                                                 std::function<void()> finished)
{
    const bool isSameUser = userId == m_userId;
    // For a user with company "7", a call with an empty company and region "3" loads "7" and "3".
    // For another user, empty IDs stay empty, so that no ID passes from one user to the next.
    take(userId, isSameUser && companyId.isEmpty() ? m_companyId : companyId,
         isSameUser && coaId.isEmpty() ? m_coaId : coaId, std::move(finished));
}

// All changes of the IDs go through here. `finished` may be empty, and is called at once if
// nothing has to be loaded.
void KAccountRegionDomainConfig::take(const QString& userId, const QString& companyId, const QString& coaId,
                                      std::function<void()> finished)
{
    const auto finish = [finished] {
        if (finished)
            finished();
    };
    // Several signals can report the same change; only the first one leads to a load.
    if (userId == m_userId && companyId == m_companyId && coaId == m_coaId)
        return finish();
    // If an ID was missing before, the existing configuration is used until the new one is available.
    const auto isReplaced = [](const QString& id, const QString& newId) {
        // From "" to "7" isn't a replacement, but from "7" to "8" or to "" is.
        return !id.isEmpty() && id != newId;
    };
    if (userId != m_userId || isReplaced(m_companyId, companyId) || isReplaced(m_coaId, coaId))
        clearDomainConfig();
    // lastUpdateKey() contains m_userId, so the IDs are set before the new addresses are.
    m_userId = userId;
    m_companyId = companyId;
    m_coaId = coaId;
    logInfo("KAccountRegionDomainConfig::updateAccountRegionDomainConfig",
            QString("userId:%1, companyId:%2, coa_id: %3").arg(m_userId, m_companyId, m_coaId));
    // Without a user, or with neither a company nor a region, there is nothing to ask for. Empty
    // addresses replace those of the previous account.
    if (m_userId.isEmpty() || (m_coaId.isEmpty() && m_companyId.isEmpty())) {
        setOnlineConfigUrls({}, {});
        return finish();
    }
    // The callback holds copies of the IDs, because the members may belong to another account by
    // the time it runs. Storing them only on success keeps the last IDs that worked.
    setOnlineConfigUrls(accountRegionConfigUrls(m_coaId, m_companyId),
                        [finish, userId = m_userId, companyId = m_companyId, coaId = m_coaId](bool ok) {
                            finish();
                            if (ok)
                                saveUserDomainParams(userId, companyId, coaId);
                        });
}

void KAccountRegionDomainConfig::slot_removeAccountCustomDomainCache(const QString& urls)
{
    const QString path = domainCacheFile(urls.split(',', Qt::SkipEmptyParts));
    // The signal is emitted only if a file was really deleted.
    if (!path.isEmpty() && QFile::remove(path))
        Q_EMIT sig_configFileChanged(path);
}

#include "moc_KAccountRegionDomainConfig.cpp"
