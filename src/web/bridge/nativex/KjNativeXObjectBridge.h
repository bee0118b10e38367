#pragma once

#include "web/bridge/nativex/NativeXBridge.h"

// A page's object that is implemented by a native library in this process. Its bound value is the native
// object, which it owns.
class KjNativeXObjectBridge : public NativeXBridge
{
public:
    static constexpr GUID iid{"5CC1F0E3-8C4B-4A0E-9E32-0C1C6B7B5A41"};

    KjNativeXObjectBridge(const SdkVEKJSObjectType& type, qint32 classId);
    ~KjNativeXObjectBridge() override;

    HRESULT QueryInterface(const GUID& identifier, void** object) override;
    HRESULT GetMembers(const JSContextEnv& caller, IJSPropertyList* members) override;

private:
    HRESULT use(const JSContextEnv& caller, qint32 id, SdkVEKJSObjectType::Access access,
                KJSVariantList arguments, KJSVariant* result) override;

    const SdkVEKJSObjectType& m_type;
};
