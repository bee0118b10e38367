#include "web/bridge/nativex/KjIpcNativeXObjectBridge.h"

#include "web/bridge/nativex/BoundValues.h"
#include "web/bridge/nativex/KjVekNatvieXMgr.h"
#include "web/bridge/nativex/NativeXProxy.h"
#include "web/engine/host/IJSPropertyList.h"

#include <QCoreApplication>

namespace {

// Reads the description of a type, value by value.
class Reader
{
public:
    explicit Reader(KJSVariantList& values)
        : m_values(values)
    {}

    bool has(std::size_t count) const { return m_values.size() - m_next >= count; }
    qint32 number()
    {
        KJSVariant& value = m_values[m_next++];
        return value.ChangeType(VT_I4) == S_OK ? value.int32 : 0;
    }
    // Returns the next value without a conversion. If a conversion failed, the member would seem to need no
    // right.
    quint32 bits() { return m_values[m_next++].uint32; }
    QString text() { return fromBSTR(m_values[m_next++].toBSTR()); }

private:
    KJSVariantList& m_values;
    std::size_t m_next = 1; // the first value isn't about members
};

constexpr std::size_t ValuesPerMember = 7;
constexpr std::size_t ValuesPerParameter = 3;

} // namespace

KjIpcNativeXObjectBridge::KjIpcNativeXObjectBridge(qint64 typeKey, qint32 classId)
    : NativeXBridge(classId)
    , m_typeKey(typeKey)
{}

KjIpcNativeXObjectBridge::~KjIpcNativeXObjectBridge()
{
    if (GetBindValue() != 0)
        NativeXProxy::Instance().ReleaseObject(GetBindValue(), 0);
}

HRESULT KjIpcNativeXObjectBridge::QueryInterface(const GUID& identifier, void** object)
{
    return kbase::queryInterface<IJSExtentionObject, KjIpcNativeXObjectBridge>(this, identifier, object);
}

HRESULT KjIpcNativeXObjectBridge::GetMembers(const JSContextEnv&, IJSPropertyList* members)
{
    KJSVariantList description;
    NativeXProxy::Instance().GetProperties(description, m_typeKey);
    if (description.empty())
        return E_FAIL;
    Reader reader(description);
    while (reader.has(ValuesPerMember)) {
        const QString name = reader.text();
        const auto kind = IJSPropertyList::Kind(reader.number());
        const auto scopes = reader.bits();
        const qint32 id = reader.number();
        reader.number(); // the type's flags, which the JavaScript core doesn't use
        const auto type = VARTYPE(reader.number());
        const auto parameterCount = std::size_t(std::max(reader.number(), 0));
        if (!reader.has(parameterCount * ValuesPerParameter))
            return E_FAIL;
        IJSMember* const member = members->AddMember(name, kind, id, scopes);
        if (member)
            member->SetResultType(type);
        for (std::size_t i = 0; i < parameterCount; ++i) {
            const auto parameterType = VARTYPE(reader.number());
            const QString parameterName = reader.text();
            const auto need = IJSMember::Need(reader.number());
            if (member)
                member->AddParameter(parameterType, parameterName, need);
        }
    }
    return S_OK;
}

HRESULT KjIpcNativeXObjectBridge::use(const JSContextEnv& caller, qint32 id,
                                      SdkVEKJSObjectType::Access access, KJSVariantList arguments,
                                      KJSVariant* result)
{
    const auto held = takeBoundValues<KjIpcNativeXObjectBridge>(arguments);
    const HRESULT status = NativeXProxy::Instance().OnJsCall(*result, GetBindValue(), id, access, arguments,
                                                             QCoreApplication::applicationPid());
    if (status != S_OK || result->type != VT_BYREF)
        return status;
    const qint64 object = result->int64;
    result->Clear();
    if (object == 0)
        return S_OK;
    return KjVekNatvieXMgr::Instance().CreateIpcObject(caller, object, result);
}
