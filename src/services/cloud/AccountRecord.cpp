#include "services/cloud/AccountRecord.h"

#include "core/DataFolders.h"
#include "platform/krt/product.h"
#include "platform/krt/settings.h"
#include "services/account/AccountClient.h"
#include "services/account/AccountInterfaces.h"
#include "services/account/KAccountSdkProxy.h"
#include "services/cloud/KCachePathMaker.h"
#include "services/cloud/KIpcLoginInfo.h"

namespace corvane {

static void listFolders(KZarnIpcLoginCache& login)
{
    const KCachePathMaker& folders = KCachePathMaker::getInstance();
    if (krt::product::isWin10VekDriveModeOn())
        login.vekDriveSyncPathList = folders.getVekDriverSyncRootPathList(login.userID);
    else if (const QString root = folders.getUserSyncFileRootPath(login.userID); !root.isEmpty())
        login.localSyncFolderPathList = QStringList{root};
}

KZarnIpcLoginCache loginOf(kacctoutsdk::IAccount* account)
{
    KZarnIpcLoginCache login;
    login.userID = account && account->isLogined() ? account->userId() : QString();
    login.isLogined = !login.userID.isEmpty();
    if (!login.isLogined)
        return login;
    const kacctoutsdk::UserInfo user = account->userInfo();
    login.userName = user.userName;
    login.loginType = user.loginType;
    login.cookie = account->cookie();
    login.email = user.email;
    login.phoneNumber = user.phoneNumber;
    login.status = user.status;
    login.firstName = user.firstName;
    login.lastName = user.lastName;
    login.country = user.country;
    login.province = user.province;
    login.city = user.city;
    login.address = user.address;
    login.postal = user.postal;
    login.role = user.roles;
    login.companyID = account->currentCompanyId();
    login.regtime = user.registrationTime;
    login.vekKey = account->sessionInfo().sessionId;
    login.thumbnail = user.avatarPath;
    login.isCompanyAccount = account->isCompanyAccount();
    login.isPlusVerCompanyAccount = account->isPlusVerCompanyAccount();
    login.isMultiAccount = account->isMultiAccount();
    login.isCompanyAccountInMultiAccount = user.isCompanyAccountInMultiAccount;

    const krt::KVEKCloudSettings settings;
    login.jobID = settings.value(QString("usercenter/%1/jobID").arg(login.userID)).toString();
    login.isDocumentRoaming =
        settings.value(QString("usercenter/%1/roamingmode").arg(login.userID)).toString() == "auto";
    login.settingRootPath = corvane::userDataDir(true) + '/' + login.userID;
    listFolders(login);
    return login;
}

KZarnIpcLoginCache currentLogin()
{
    KZarnIpcLoginCache login = loginOf(currentAccount());
    if (!login.isLogined)
        return login;
    KIpcLoginInfo::getInstance().readIpcLoginInfo(login);
    listFolders(login); // those of a new user have just been created
    return login;
}

bool hasSignedOut(const QString& userId)
{
    const kacctoutsdk::KAccountSdkProxy* const sdk = accountSdk();
    kacctoutsdk::IAccount* const account = currentAccount();
    return sdk && sdk->isEnable("zarnipc") && (account ? account->userId() : QString()) != userId;
}

KCompanyInfoCache companyOf(kacctoutsdk::IAccount* account)
{
    KCompanyInfoCache company;
    if (!account || account->currentCompanyId().isEmpty())
        return company;
    kacctoutsdk::AccountListItem own;
    for (const kacctoutsdk::AccountListItem& item : account->accountList()) {
        if (item.isCurrent)
            own = item;
    }
    const kacctoutsdk::UserInfo user = account->userInfo();
    company.companyId = own.companyId;
    company.companyName = company.companyFolderName = own.companyName;
    company.companyLogo = own.companyLogo;
    company.companyDomain = own.companyDomain;
    company.department = user.department;
    company.job = user.job;
    company.region = own.region;
    company.coaId = account->coaId();
    company.loginMode = own.loginMode;
    company.status = own.status;
    company.statusText = own.statusText;
    return company;
}

KdcLoginCache documentCentreOf(const KZarnIpcLoginCache& login, const KCompanyInfoCache& company)
{
    const KCachePathMaker& folders = KCachePathMaker::getInstance();
    KdcLoginCache record;
    record.userName = login.userName;
    record.userId = login.userID;
    record.email = login.email;
    record.phoneNumber = login.phoneNumber;
    record.roles = login.role;
    record.companyId = company.companyId;
    record.companyName = company.companyName;
    record.cachePath = folders.getUserCacheFileRootPath(login.userID);
    record.syncFileRootPath = krt::product::isWin10VekDriveModeOn()
                                  ? folders.getPersonalDrivePathByUserId(login.userID)
                                  : folders.getUserSyncFileRootPath(login.userID);
    record.department = company.department;
    record.region = company.region;
    record.isLogined = login.isLogined;
    record.isCompanyAccount = login.isCompanyAccount;
    record.isOnLine = login.isOnLine;
    return record;
}

} // namespace corvane
