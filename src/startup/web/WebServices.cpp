#include "startup/web/WebServices.h"

#include "core/KCoreApplication.h"
#include "web/bridge/jscore/KCoreJsApiClient.h"
#include "web/containers/KCefViewManager.h"
#include "web/engine/JSCoreHost.h"

KCoreJsApiClient* corvane_createJsApiClient(QObject* parent)
{
    return new KCoreJsApiClient(parent);
}

void corvane_destroyJSCore()
{
    corvane::DestroyMAVJSCore();
}

QObject* KCoreApplication::GetJSIpcEventHub()
{
    return corvane::jsIpcEventHub();
}

IMAVJSCore* KCoreApplication::GetJSCoreService(const QString&)
{
    KCoreJsApiClient* client = GetJsApiClient();
    if (!client)
        client = KCoreApplication::GetJsApiClient();
    client->InitMavJsCore();
    return client->GetMavJsCore();
}

KCefViewManager* KCoreApplication::getWebviewManager()
{
    auto* const manager = findChild<KCefViewManager*>(QString(), Qt::FindDirectChildrenOnly);
    return manager ? manager : new KCefViewManager(this);
}
