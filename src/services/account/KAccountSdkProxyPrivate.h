#pragma once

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
    IAuthProvider* authProvider = nullptr; // a child of the proxy
    // Points to authProvider if the add-on provides the data, or else is null.
    KAuthProvider* sdkAuthProvider = nullptr;
    IDomainMgrProxy* domainMgrProxy = nullptr; // a child of the proxy
};

} // namespace kacctoutsdk
