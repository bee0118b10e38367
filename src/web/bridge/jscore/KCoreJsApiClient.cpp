#include "web/bridge/jscore/KCoreJsApiClient.h"

#include "web/bridge/jscore/InitJSCoreService.h"
#include "web/bridge/jscore/KCoreLocalHandler.h"
#include "web/engine/JSCoreHost.h"

struct KCoreJsApiClient::Private
{
    IMAVJSCore* core = nullptr;
    std::unique_ptr<KCoreLocalHandler> localHandler;
};

KCoreJsApiClient::KCoreJsApiClient(QObject* parent)
    : QObject(parent)
    , d(std::make_unique<Private>())
{}

KCoreJsApiClient::~KCoreJsApiClient() = default;

void KCoreJsApiClient::InitMavJsCore()
{
    if (d->core)
        return;
    d->core = corvane::GetMAVJSCore();
    if (!d->core)
        return;
    // InitJSCoreService() calls this client again.
    corvane::InitJSCoreService();
    InitJsapiRoot();
}

IMAVJSCore* KCoreJsApiClient::GetMavJsCore() const
{
    return d->core;
}

IKJSLocalHandler* KCoreJsApiClient::GetLocalHandler()
{
    if (!d->localHandler)
        d->localHandler = std::make_unique<KCoreLocalHandler>();
    return d->localHandler.get();
}

void KCoreJsApiClient::InitJsapiRoot() {}

#include "moc_KCoreJsApiClient.cpp"
