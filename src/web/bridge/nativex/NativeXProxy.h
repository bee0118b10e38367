#pragma once

#include "platform/Export.h"
#include "platform/kbase/IUnknown.h"
#include "web/engine/host/ScriptValues.h"

#include <memory>

// Calls the objects of native libraries in their host process. The objects and their types are numbers, of
// which 0 is invalid. One per process. GUI thread only; each call waits for the reply.
class CORVANE_EXPORT NativeXProxy
{
public:
    static NativeXProxy& Instance();

    // Starts the host process if it isn't running. Returns whether it is running.
    bool ConnectToServer();

    // Loads the library and returns a new object, or 0 on failure.
    qint64 CreateNativeX(const QString& path, qint64 processId);
    qint64 GetObjectType(qint64 object);
    qint64 GetIdentify(qint64 object);
    // Sets `members` to the members of a type, or to an empty list if the host process isn't running.
    void GetProperties(KJSVariantList& members, qint64 type);
    // Uses a member of an object. If there is no reply, returns E_FAIL and leaves `result` unchanged. An
    // object is returned as VT_BYREF with its number.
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
