#pragma once

#include "platform/Export.h"
#include "platform/kbase/IUnknown.h"
#include "web/engine/host/ScriptValues.h"

#include <memory>

// The objects of native libraries in the process that hosts them. They and their types are numbers there; 0
// is none. One a process, on the GUI thread, which waits for every answer.
class CORVANE_EXPORT NativeXProxy
{
public:
    static NativeXProxy& Instance();

    // Sees to it that the host runs.
    bool ConnectToServer();

    // 0 when the host can't load the library or it has no object.
    qint64 CreateNativeX(const QString& path, qint64 processId);
    qint64 GetObjectType(qint64 object);
    qint64 GetIdentify(qint64 object);
    // What the objects of a type have; nothing when the host is gone.
    void GetProperties(KJSVariantList& members, qint64 type);
    // E_FAIL when there was no answer; then the result stays as it was. An object comes as VT_BYREF with its
    // number.
    HRESULT OnJsCall(KJSVariant& result, qint64 object, qint32 member, qint32 access,
                     const KJSVariantList& arguments, qint64 processId);
    void ReleaseObject(qint64 object, qint64 reserved);

private:
    NativeXProxy();
    ~NativeXProxy();
    KJSVariantList ask(const KJSVariantList& request);
    qint64 askNumber(const KJSVariantList& request);

    struct Private;
    const std::unique_ptr<Private> d;
};
