#pragma once

#include "platform/Export.h"
#include "web/bridge/nativex/SdkVEKJSObjectType.h"

#include <unordered_map>

class INativeIntf;
class IVEKJSObject;

// Makes pages' objects of what native libraries offer, in this process or in the one that hosts them. Knows
// the types of all that there have been. One a process, on the GUI thread.
class CORVANE_EXPORT KjVekNatvieXMgr
{
public:
    static KjVekNatvieXMgr& Instance();

    // The root of a library that runs in this process.
    INativeIntf* CreateNativeX(const QString& path);
    // Both take over the caller's reference, also when they fail.
    HRESULT CreateObject(const JSContextEnv& caller, IVEKJSObject* object, KJSVariant* result);
    HRESULT CreateIpcObject(const JSContextEnv& caller, qint64 object, KJSVariant* result);

private:
    KjVekNatvieXMgr() = default;
    ~KjVekNatvieXMgr() = default;
    qint32 classIdOf(qint64 typeKey);

    std::unordered_map<qint64, SdkVEKJSObjectType> m_types;
    // The core's numbers. A type has the same members wherever its objects live, and so the same number.
    std::unordered_map<qint64, qint32> m_classIds;
};
