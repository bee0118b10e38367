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

// The services of the application object. Those that are its children are deleted by Qt. Pointers are null
// until the service is created.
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
    std::mutex asyncSchedulerMutex; // needed because any thread may add the first task
    corvane::KAsyncScheduler* asyncScheduler = nullptr;
    KHostSysInfoUtils* hostSysInfoUtils = nullptr;
    KCopilotProxy* copilotProxy = nullptr;
    KCoreJsApiClient* jsApiClient = nullptr;
    // Locks the two members below, because other threads may be the first to request them.
    std::mutex domainMgrMutex;
    std::unique_ptr<KDomainMgr> domainMgr;
    std::unique_ptr<KDomainMgr> purchaseDomainMgr;
    std::unique_ptr<kacctoutsdk::KAccountSdkProxy> accountSdk;
    void* safeCheckSubscription = nullptr;
    QString productName;
    quint64 currentNativeDialog = 0;
    bool isQuitAnnounced = false; // whether beforeAppAboutToQuit was emitted, but not yet aboutToQuit
};
