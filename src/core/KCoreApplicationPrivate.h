#pragma once

#include <QString>

#include <memory>
#include <mutex>

class KAppIconLoader;
class KCacheFileManager;
class KCopilotProxy;
class KCoreJsApiClient;
class KDcInfoC;
class KDomainMgr;
class KHostSysInfoUtils;
class KicWrapper;
class KdcSvrProxy;
class KFeedbackDlgMgr;
class KOnlineFileConfigMgr;
class KOperationStrategyProxy;
class KTessel;
class KThreadTiming;
namespace CloudFuncCfg {
class IKCloudFuncCfg;
}
namespace corvane {
class KAsyncScheduler;
}
namespace kacctoutsdk {
class KAccountSdkProxy;
}
namespace krt {
class KAppTranslators;
}

// What the application object holds. Services with the application as parent are deleted by Qt; this record
// only points at them. Pointers are null until the service exists.
struct KCoreApplicationPrivate
{
    krt::KAppTranslators* translator = nullptr;
    KCacheFileManager* cacheFileManager = nullptr;
    KThreadTiming* threadTiming = nullptr;
    KDcInfoC* dcInfo = nullptr;
    KicWrapper* kicWrapper = nullptr;
    KTessel* tessel = nullptr;
    KOperationStrategyProxy* operationStrategy = nullptr;
    CloudFuncCfg::IKCloudFuncCfg* cloudFunctions = nullptr;
    KAppIconLoader* onlineIconLoader = nullptr;
    std::mutex onlineFileMutex;
    KOnlineFileConfigMgr* onlineFileConfig = nullptr;
    std::shared_ptr<KFeedbackDlgMgr> feedback;
    KdcSvrProxy* documentCentre = nullptr;
    std::mutex asyncSchedulerMutex; // any thread may add the first task
    corvane::KAsyncScheduler* asyncScheduler = nullptr;
    KHostSysInfoUtils* hostSysInfoUtils = nullptr;
    KCopilotProxy* copilotProxy = nullptr;
    KCoreJsApiClient* jsApiClient = nullptr;
    // Other threads ask for these two, and may be the first.
    std::mutex domainMgrMutex;
    std::unique_ptr<KDomainMgr> domainMgr;
    std::unique_ptr<KDomainMgr> purchaseDomainMgr;
    std::unique_ptr<kacctoutsdk::KAccountSdkProxy> accountSdk;
    void* safeCheckSubscription = nullptr;
    QString productName;
    quint64 currentNativeDialog = 0;
    bool isQuitAnnounced = false; // beforeAppAboutToQuit was emitted, and aboutToQuit not yet
};
