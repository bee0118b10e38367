#include "web/bridge/jscore/InitJSCoreService.h"

#include "core/KCoreApplication.h"
#include "platform/kbase/KComObject.h"
#include "platform/krt/kcmc.h"
#include "platform/krt/krt.h"
#include "web/bridge/jscore/KJSApiAuthorizer.h"
#include "web/bridge/jscore/KJSApplicationNamespace.h"
#include "web/bridge/jscore/KVekDeprecatedExtentionMgr.h"
#include "web/bridge/jscore/KVekExtentionAPIMgr.h"
#include "web/bridge/jscore/ObjectNamespace.h"
#include "web/bridge/nativex/KJObjWebPlugin_NativeX.h"
#include "web/engine/JSCoreHost.h"
#include "web/jsapi/features/KJObjHexfold.h"

namespace corvane {

// Registers the library's own objects.
static void registerObjects()
{
    KVekExtentionAPIMgr::getInstance().AddObject("VekNativeX", createNativeXWebPlugin);
    if (krt::appName() != "mavmisc" && krt::kcmc::support("Tessel"))
        KVekExtentionAPIMgr::getInstance().AddObject("Hexfold", createHexfold);
}

// Registers the library's namespaces. Providers with the same name add up, in this order.
static void registerNamespaces(IMAVJSCore& core)
{
    static KJSApplicationNamespace application;
    static RegisteredNamespace deprecated(KVekDeprecatedExtentionMgr::getInstance());
    static RegisteredNamespace extentions(KVekExtentionAPIMgr::getInstance());
    static ExtensionNamespace security(IExtensionMgr::Security);
    static ExtensionNamespace extensions(IExtensionMgr::VekExtension);

    core.RegisterNamespace("Application", &application);
    core.RegisterNamespace("Application", &deprecated);
    core.RegisterNamespace("Extention", &extentions);
    core.RegisterNamespace("Security", &security);
    core.RegisterNamespace("VekExtension", &extensions);
}

void InitJSCoreService(const QString& name)
{
    static bool isDone = false;
    IMAVJSCore* const core = isDone ? nullptr : GetMAVJSCore();
    if (!core)
        return;
    isDone = true;
    registerObjects();
    registerNamespaces(*core);
    // The default for pages without an authorizer of their own.
    core->RegisterAuthorizer({}, kbase::create<KJSApiAuthorizer>().get());
    if (auto* const application = corvane::application())
        application->GetJSCoreService(name);
}

} // namespace corvane
