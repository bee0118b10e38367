#pragma once

#include "web/bridge/nativex/NativeXBridge.h"

// A page's object that is implemented in the host process of native libraries. Its bound value is the
// number of the object there, which it releases when it is deleted.
class KjIpcNativeXObjectBridge : public NativeXBridge
{
public:
    static constexpr GUID iid{"5CC1F0E3-8C4B-4A0E-9E32-0C1C6B7B5A42"};

    KjIpcNativeXObjectBridge(qint64 typeKey, qint32 classId);
    ~KjIpcNativeXObjectBridge() override;

    HRESULT QueryInterface(const GUID& identifier, void** object) override;
    HRESULT GetMembers(const JSContextEnv& caller, IJSPropertyList* members) override;

private:
    HRESULT use(const JSContextEnv& caller, qint32 id, SdkVEKJSObjectType::Access access,
                KJSVariantList arguments, KJSVariant* result) override;

    const qint64 m_typeKey;
};
