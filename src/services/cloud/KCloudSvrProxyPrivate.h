#pragma once

#include "services/cloud/IKdcSvrProxy.h"
#include "services/cloud/KCloudAdapterProxy.h"
#include "services/cloud/KCloudSvrProxy.h"
#include "services/security/IKDigitalAssetsManager.h"

#include <QPointer>
#include <QReadWriteLock>

#include <atomic>
#include <optional>

class KSecurityControlMgr;
namespace kacctoutsdk {
class IAccountInfoHub;
}

struct KCloudSvrProxy::Private
{
    explicit Private(KCloudSvrProxy& proxy)
        : q(proxy)
    {}

    // Returns whether the document centre replaces the cloud service, as in some companies' networks.
    static bool isServedByDocumentCentre();
    // Returns the document centre's client. The first call connects its signals to the proxy's.
    IKdcSvrProxy* documentCentre();

    // Returns a copy of one of the two records, or nothing before the first use of the service.
    template<typename Record>
    std::optional<Record> kept(const Record& record) const
    {
        const QReadLocker locker(&lock);
        return isUsed ? std::optional(record) : std::nullopt;
    }
    // Returns the record of the user. Before the first use of the service, it lacks the data that
    // KIpcLoginInfo adds.
    KZarnIpcLoginCache user() const;
    // Stores the account add-on's data about the user. It is used until the cloud service's first report.
    void keepAccount();
    void followAccount();

    QVariantMap accountInfoMap() const;
    void loginByAccountSdk(AdType adType, const QString& loginType, const QString& source);
    void callSandboxCache(const QString& method, const QStringList& fileIdWhiteList, const QString& member);
    // Returns the account add-on's hub for information about the user, or null without the add-on.
    static kacctoutsdk::IAccountInfoHub* accountHub();
    void tellAccountHub();

    KCloudSvrProxy& q;
    bool isIpcInitialised = false;
    bool hasReport = false; // whether the service has reported who is signed in
    bool isAccountInitialised = false;
    bool hasStatusMgr = false;
    bool hearsDocumentCentre = false;

    mutable QReadWriteLock lock; // guards isUsed and the two records
    bool isUsed = false;         // whether the records are used; until then, the account is asked each time
    KZarnIpcLoginCache login;
    KCompanyInfoCache company;
    // Whether a caller has got the record of a user whom the service hasn't reported yet. It is notified even
    // if that user signs out before the report.
    std::atomic<bool> isAhead{false};
    KZarnIpcLoginCache lastLogin;
    std::unique_ptr<kdam::IKDigitalAssetsManager> digitalAssets;
    std::shared_ptr<IKNewCloudDocSwitch> newDocuments;
    KSecurityControlMgr* securityControl = nullptr; // a child of the proxy
    std::unique_ptr<KCloudAdapterProxy> otherDrives;
};
