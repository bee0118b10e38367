#include "web/bridge/nativex/CreateNativeXObject.h"

#include "platform/krt/i18n.h"
#include "web/bridge/nativex/KjVekNatvieXMgr.h"
#include "web/bridge/nativex/NativeXConfig.h"
#include "web/bridge/nativex/NativeXProxy.h"
#include "web/engine/KJSVariant.h"

#include <QCoreApplication>
#include <QMessageBox>

namespace {

HRESULT fail(KJSVariant& error, const QString& text)
{
    error.setString(text);
    return E_FAIL;
}

bool mayLoadAgain(const QString& path)
{
    const QString question = krt::kCachedTr("mav_api_err", "An exception occurred in dll, continue to load ?",
                                            "_mavErr_NativeX_Crash_Question");
    return QMessageBox::warning(nullptr, "NativeX", path + question, QMessageBox::Yes | QMessageBox::No,
                                QMessageBox::No) == QMessageBox::Yes;
}

} // namespace

HRESULT CreateNativeXObject(const QString& name, const JSContextEnv& caller, KJSVariant& result,
                            KJSVariant& error)
{
    static const QString notLoaded = "Load dll fail! Please check the dll path.";
    const auto config = readNativeXConfig(name);
    if (!config)
        return fail(error, notLoaded);
    if (config->hasCrashed) {
        if (!mayLoadAgain(config->path))
            return fail(error, "Load dll fail!");
        forgetNativeXCrash(name);
    }

    KjVekNatvieXMgr& manager = KjVekNatvieXMgr::Instance();
    if (config->isInProcess) {
        INativeIntf* const library = manager.CreateNativeX(config->path);
        IVEKJSObject* const object = library ? library->CreateObject() : nullptr;
        return object ? manager.CreateObject(caller, object, &result) : fail(error, notLoaded);
    }
    NativeXProxy& proxy = NativeXProxy::Instance();
    if (!proxy.ConnectToServer())
        return E_FAIL;
    const qint64 object = proxy.CreateNativeX(config->path, QCoreApplication::applicationPid());
    return object ? manager.CreateIpcObject(caller, object, &result) : fail(error, notLoaded);
}
