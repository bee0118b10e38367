#include "services/security/KUnifiedCloudFileManager.h"

#include "platform/krt/kcc.h"
#include "platform/krt/settings.h"
#include "services/account/AccountClient.h"
#include "services/account/AccountInterfaces.h"

#include <QJsonDocument>
#include <QJsonObject>

namespace kdam {

namespace {

const QString ModificationAction = QStringLiteral("upload_strategy_modification");
const QString UploadConfiguration = QStringLiteral("companyFileUploadConfig");

bool getAccountInfo(QString& userId, bool& isCompany)
{
    kacctoutsdk::IAccount* const account = corvane::currentAccount();
    if (!account || !account->isLogined() || account->userId().isEmpty())
        return false;
    userId = account->userId();
    isCompany = corvane::belongsToCompany(*account);
    return true;
}

QString companyActionKey(const QString& action)
{
    return krt::kcc::vekCloudPerfix() + "CompanyAccessConfig/action/" + action;
}

bool readCompanyAction(const QString& userId, const QString& action)
{
    return krt::kcc::value(companyActionKey(action), false, {0, userId}).toBool();
}

QVariant userSetting(const QString& userId, const QString& name, const QVariant& defaultValue)
{
    return krt::KVEKCloudSettings().value("usercenter/" + userId + '/' + name, defaultValue);
}

bool parseUploadConfig(const QString& text, bool& defaultUpload, bool& allowCustom)
{
    const QJsonObject configuration = QJsonDocument::fromJson(text.toUtf8()).object();
    const QJsonValue custom = configuration["allow_custom"];
    const QJsonValue upload = configuration["default_upload"];
    if (configuration.isEmpty() || custom.isNull() || upload.isNull())
        return false;
    allowCustom = custom.toBool();
    defaultUpload = upload.toBool();
    return true;
}

bool readCompanyFileUploadConfig(const QString& userId, bool& defaultUpload, bool& allowCustom)
{
    const QString key = companyActionKey(UploadConfiguration);
    return parseUploadConfig(krt::kcc::value(key, {}, {0, userId}).toString(), defaultUpload, allowCustom);
}

// Reads the cloud service's second copy, which is used if it couldn't write the first one.
bool readLocalCompanyFileUploadConfig(const QString& userId, bool& defaultUpload, bool& allowCustom)
{
    return parseUploadConfig(userSetting(userId, UploadConfiguration, {}).toString(), defaultUpload,
                             allowCustom);
}

bool getCompanyFileUploadConfig(const QString& userId, bool& defaultUpload, bool& allowCustom)
{
    return (userSetting(userId, UploadConfiguration + "WriteSuccess", true).toBool() &&
            readCompanyFileUploadConfig(userId, defaultUpload, allowCustom)) ||
           readLocalCompanyFileUploadConfig(userId, defaultUpload, allowCustom);
}

bool isNewCloudDocSwitchOn(const QString& userId)
{
    // Other programs and former versions store the switch for all accounts.
    const QString key = "vekoffice/common/newclouddoc/switch";
    return krt::kcc::value(key, krt::kcc::value(key, false), {0, userId}).toBool();
}

} // namespace

bool KUnifiedCloudFileManager::getUploadStrategy(QString& roamingMode, QString& uploadStrategy)
{
    roamingMode = "unknown";
    uploadStrategy.clear();
    QString userId;
    bool isCompany = false;
    if (!getAccountInfo(userId, isCompany))
        return false;
    const QString ownMode = userSetting(userId, "roamingmode", roamingMode).toString();
    if (!isCompany) {
        roamingMode = ownMode;
        return true;
    }
    bool defaultUpload = false;
    bool allowCustom = true;
    if (!getCompanyFileUploadConfig(userId, defaultUpload, allowCustom))
        return false;
    if (allowCustom) {
        roamingMode = readCompanyAction(userId, ModificationAction) ? ownMode
                      : defaultUpload                               ? "auto"
                                                                    : "manual";
        uploadStrategy = defaultUpload ? "default_upload" : "default_not_upload";
    } else {
        roamingMode = defaultUpload ? "auto" : "manual";
        uploadStrategy = defaultUpload ? "force_upload" : "forbid_upload";
    }
    return true;
}

bool KUnifiedCloudFileManager::getNewDocumentUploadPolicy(bool& uploadNewDocuments, bool& userMayChange)
{
    uploadNewDocuments = true;
    userMayChange = true;
    QString userId;
    bool isCompany = false;
    if (!getAccountInfo(userId, isCompany) ||
        (isCompany && !getCompanyFileUploadConfig(userId, uploadNewDocuments, userMayChange)))
        return false;
    if (!isCompany || (userMayChange && readCompanyAction(userId, ModificationAction)))
        uploadNewDocuments = isNewCloudDocSwitchOn(userId);
    return true;
}

bool KUnifiedCloudFileManager::isUploadStrategyModifiable(bool& modifiable)
{
    QString userId;
    bool isCompany = false;
    const bool isKnown = getAccountInfo(userId, isCompany) && isCompany;
    modifiable = isKnown && readCompanyAction(userId, ModificationAction);
    return isKnown;
}

bool KUnifiedCloudFileManager::setUploadStrategyModification(bool modifiable)
{
    QString userId;
    bool isCompany = false;
    return getAccountInfo(userId, isCompany) && isCompany &&
           krt::kcc::flushWrite(companyActionKey(ModificationAction), modifiable, {0, userId});
}

} // namespace kdam
