#pragma once

#include "services/account/KAccountSdkProxy.h"

#include <QLibrary>
#include <QSharedPointer>

#include <atomic>
#include <mutex>

namespace kacctoutsdk {

class KAuthProvider;

// The add-on of a KAccountSdkProxy, from loading it to its end.
struct KAccountSdkProxy::Private
{
    explicit Private(KAccountSdkProxy& proxy)
        : q(proxy)
    {}

    bool initAccountSdk();
    void initAuthProvider();
    bool initDomainService();
    bool initNetworkCheck();
    // Nobody is inside the add-on any more when it ends.
    void stopAccountSdk();

    void loadAddOn(QString& error);
    bool startAddOn(IAccountSdk*& started);
    bool connectSdk();
    bool fail(const QString& what) const;
    static QVariantMap environment();
    static QString intranetVersion();

    KAccountSdkProxy& q;
    std::mutex initMutex;
    std::atomic<bool> isInitialised = false;
    std::atomic<IAccountSdk*> sdk = nullptr; // the add-on's own, asked for from any thread
    QPointer<QObject> sdkObject;
    QSharedPointer<QLibrary> library;
    IAuthProvider* authProvider = nullptr;     // a child of the proxy
    KAuthProvider* sdkAuthProvider = nullptr;  // the same, where the add-on stands behind it
    IDomainMgrProxy* domainMgrProxy = nullptr; // a child of the proxy
};

} // namespace kacctoutsdk
