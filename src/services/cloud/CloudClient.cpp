#include "services/cloud/CloudClient.h"

#include "core/Capabilities.h"
#include "core/FileKinds.h"
#include "core/KCoreApplication.h"
#include "platform/krt/kcmc.h"
#include "services/cloud/IKdcSvrProxy.h"
#include "services/cloud/KCloudSvrProxy.h"

namespace corvane {

namespace {

KdcLoginCache documentCentreLogin()
{
    KdcLoginCache login;
    if (IKdcSvrProxy* const centre = documentCentre())
        centre->getLoginCache(&login);
    return login;
}

QStringList cloudFolders(CloudFolders which)
{
    if (which == CloudFolders::KeptInStep)
        return cloudLogin().localSyncFolderPathList;
    if (documentCentre()) {
        const KdcLoginCache login = documentCentreLogin();
        return {login.cachePath, login.syncFileRootPath};
    }
    const KZarnIpcLoginCache login = cloudLogin();
    return QStringList{login.cachePath, login.syncFileRootPath} + login.localSyncFolderPathList +
           login.vekDriveSyncPathList;
}

} // namespace

KCloudSvrProxy* cloudService()
{
    KCoreApplication* const application = corvane::application();
    return application ? application->cloudService() : nullptr;
}

KZarnIpcLoginCache cloudLogin()
{
    KZarnIpcLoginCache login;
    if (KCloudSvrProxy* const cloud = cloudService())
        cloud->getUserLoginInfo(&login);
    return login;
}

void useCloudService()
{
    if (KCloudSvrProxy* const cloud = cloudService())
        cloud->zarnEventObject();
}

IKdcSvrProxy* documentCentre()
{
    KCoreApplication* const application = corvane::application();
    return application && isSupported(DomainConfigurationV7) ? application->kdcService() : nullptr;
}

QString documentCentreUserId()
{
    const KdcLoginCache login = documentCentreLogin();
    return login.isLogined ? login.userId : QString();
}

void registerCloudRules()
{
    setCapabilityRule(CompanyUser, [] {
        return krt::kcmc::support("CheckCompanyUserInfo") && !cloudLogin().companyID.isEmpty();
    });
    setCloudFolderList(cloudFolders);
}

} // namespace corvane
