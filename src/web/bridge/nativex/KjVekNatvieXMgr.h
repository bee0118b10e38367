#pragma once

#include "platform/Export.h"
#include "web/bridge/nativex/SdkVEKJSObjectType.h"

#include <unordered_map>

class INativeIntf;
class IVEKJSObject;

// Makes pages' objects of what native libraries offer. Knows the types of all that there have been. One a
// process, on the GUI thread.
class CORVANE_EXPORT KjVekNatvieXMgr
{
public:
    static KjVekNatvieXMgr& Instance();

    // The root of a library that runs in this process.
    INativeIntf* CreateNativeX(const QString& path);
    // Takes over the caller's reference, also when it fails.
    HRESULT CreateObject(const JSContextEnv& caller, IVEKJSObject* object, KJSVariant* result);

private:
    KjVekNatvieXMgr() = default;
    ~KjVekNatvieXMgr() = default;
    qint32 classIdOf(qint64 typeKey);

    std::unordered_map<qint64, SdkVEKJSObjectType> m_types;
    // The core's numbers. A type has the same members wherever its objects live, and so the same number.
    std::unordered_map<qint64, qint32> m_classIds;
};
