#pragma once

#include "platform/Export.h"
#include "web/bridge/nativex/SdkVEKJSObjectType.h"

#include <unordered_map>

class INativeIntf;
class IVEKJSObject;

// Creates pages' objects for the objects of native libraries, which run in this process or in their host
// process. One per process. GUI thread only.
class CORVANE_EXPORT KjVekNatvieXMgr
{
public:
    static KjVekNatvieXMgr& Instance();

    // Loads the library into this process and returns its root, or null if that fails.
    INativeIntf* CreateNativeX(const QString& path);
    // Creates a page's object for an object of this process. Takes over the caller's reference, even on
    // failure.
    HRESULT CreateObject(const JSContextEnv& caller, IVEKJSObject* object, KJSVariant* result);
    // Creates a page's object for the object with that number in the host process. Takes over the caller's
    // reference, even on failure.
    HRESULT CreateIpcObject(const JSContextEnv& caller, qint64 object, KJSVariant* result);

private:
    KjVekNatvieXMgr() = default;
    ~KjVekNatvieXMgr() = default;
    qint32 classIdOf(qint64 typeKey);

    std::unordered_map<qint64, SdkVEKJSObjectType> m_types;
    // The class IDs of the JavaScript core, keyed by type key. A type has the same members in all
    // processes, and so one class ID.
    std::unordered_map<qint64, qint32> m_classIds;
};
