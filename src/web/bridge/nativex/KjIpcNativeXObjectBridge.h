#pragma once

#include "web/bridge/jscore/KJCExtentionObjBase.h"

// A page's object that lives in the process that hosts native libraries. Its bound value is the number that
// the object has there, where it goes with this one.
class KjIpcNativeXObjectBridge : public KJCExtentionObjBase
{
public:
    static constexpr GUID iid{"5CC1F0E3-8C4B-4A0E-9E32-0C1C6B7B5A42"};

    KjIpcNativeXObjectBridge(qint64 typeKey, qint32 classId);
    ~KjIpcNativeXObjectBridge() override;

    HRESULT QueryInterface(const GUID& identifier, void** object) override;
    qint32 GetClassId() override { return m_classId; }
    HRESULT GetMembers(const JSContextEnv& caller, IJSPropertyList* members) override;
    HRESULT GetProperty(const JSContextEnv& caller, qint32 id, KJSVariant* result) override;
    HRESULT PutProperty(const JSContextEnv& caller, qint32 id, const KJSVariant& value) override;
    HRESULT Invoke(const JSContextEnv& caller, qint32 id, const JSApiArguments& arguments, KJSVariant* result,
                   KJSVariant* error) override;

private:
    HRESULT invokeRemoteMember(const JSContextEnv& caller, qint32 id, int access, KJSVariantList arguments,
                               KJSVariant* result);

    const qint64 m_typeKey;
    const qint32 m_classId;
};
