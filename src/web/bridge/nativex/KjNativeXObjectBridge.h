#pragma once

#include "web/bridge/jscore/KJCExtentionObjBase.h"

class IVEKJSObject;
class SdkVEKJSObjectType;

// A page's object that a native library in this process implements. Its bound value is the native object,
// which it owns.
class KjNativeXObjectBridge : public KJCExtentionObjBase
{
public:
    static constexpr GUID iid{"5CC1F0E3-8C4B-4A0E-9E32-0C1C6B7B5A41"};

    KjNativeXObjectBridge(const SdkVEKJSObjectType& type, qint32 classId);
    ~KjNativeXObjectBridge() override;

    HRESULT QueryInterface(const GUID& identifier, void** object) override;
    qint32 GetClassId() override { return m_classId; }
    HRESULT GetMembers(const JSContextEnv& caller, IJSPropertyList* members) override;
    HRESULT GetProperty(const JSContextEnv& caller, qint32 id, KJSVariant* result) override;
    HRESULT PutProperty(const JSContextEnv& caller, qint32 id, const KJSVariant& value) override;
    HRESULT Invoke(const JSContextEnv& caller, qint32 id, const JSApiArguments& arguments, KJSVariant* result,
                   KJSVariant* error) override;

private:
    HRESULT use(const JSContextEnv& caller, qint32 id, int access, KJSVariantList arguments,
                KJSVariant* result);

    const SdkVEKJSObjectType& m_type;
    const qint32 m_classId;
};
