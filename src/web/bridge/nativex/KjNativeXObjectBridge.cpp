#include "web/bridge/nativex/KjNativeXObjectBridge.h"

#include "web/bridge/nativex/BoundValues.h"
#include "web/bridge/nativex/KJCArmumentList.h"
#include "web/bridge/nativex/KjVekNatvieXMgr.h"

KjNativeXObjectBridge::KjNativeXObjectBridge(const SdkVEKJSObjectType& type, qint32 classId)
    : NativeXBridge(classId)
    , m_type(type)
{}

KjNativeXObjectBridge::~KjNativeXObjectBridge()
{
    if (const auto object = reinterpret_cast<IVEKJSObject*>(GetBindValue()))
        object->Release();
}

HRESULT KjNativeXObjectBridge::QueryInterface(const GUID& identifier, void** object)
{
    return kbase::queryInterface<IJSExtentionObject, KjNativeXObjectBridge>(this, identifier, object);
}

HRESULT KjNativeXObjectBridge::GetMembers(const JSContextEnv&, IJSPropertyList* members)
{
    return m_type.Describe(members);
}

HRESULT KjNativeXObjectBridge::use(const JSContextEnv& caller, qint32 id, SdkVEKJSObjectType::Access access,
                                   KJSVariantList arguments, KJSVariant* result)
{
    const auto held = takeBoundValues<KjNativeXObjectBridge>(arguments);
    KJSVariant answer;
    const HRESULT status =
        m_type.InvokeMember(reinterpret_cast<IVEKJSObject*>(GetBindValue()), id, access,
                            KJCArmumentList({arguments.size(), arguments.data()}), &answer);
    if (status < 0)
        return status;
    if (answer.type == VT_VOID) {
        const auto object = static_cast<IVEKJSObject*>(answer.pointer);
        return object ? KjVekNatvieXMgr::Instance().CreateObject(caller, object, result) : S_OK;
    }
    *result = std::move(answer);
    return status;
}
