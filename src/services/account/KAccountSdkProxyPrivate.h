#pragma once

#include "services/account/IAuthProvider.h"
#include "services/account/KAccountSdkProxy.h"

#include <QLibrary>
#include <QSharedPointer>

#include <atomic>
#include <mutex>

namespace kacctoutsdk {

class KAuthProvider;

// Loads the add-on of a KAccountSdkProxy and shuts it down.
struct KAccountSdkProxy::Private
{
    explicit Private(KAccountSdkProxy& proxy)
        : q(proxy)
    {}

    bool initAccountSdk();
    void initAuthProvider();
    IAuthProvider* authProvider();
    bool initDomainService();
    bool initNetworkCheck();
    // Shuts the add-on down when no thread is calling it any more.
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
    std::atomic<IAccountSdk*> sdk = nullptr; // owned by the add-on; read from any thread
    QPointer<QObject> sdkObject;
    QSharedPointer<QLibrary> library;
    KAuthProvider* sdkAuthProvider = nullptr; // a child of the proxy; null if the add-on provides no cookies
    std::atomic<bool> createsCookies = false; // whether ownAuthProvider provides the cookies
    std::once_flag ownAuthProviderCreated;
    std::unique_ptr<IAuthProvider> ownAuthProvider;
    IDomainMgrProxy* domainMgrProxy = nullptr; // a child of the proxy
};

} // namespace kacctoutsdk
