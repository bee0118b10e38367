#include "NativeObjects.h"

#include "LibraryCall.h"

#include "platform/Processes.h"
#include "web/bridge/nativex/KJCArmumentList.h"
#include "web/bridge/nativex/NativeXLibrary.h"
#include "web/engine/host/IJSPropertyList.h"

#include <QDateTime>
#include <QFile>
#include <QScopedValueRollback>

namespace {

// The positions of values in a request.
enum Position { Code, Subject, Member, Access, CallingClient, FirstArgument, CreatingClient = 2 };

qint64 numberAt(const KJSVariantList& request, std::size_t position)
{
    KJSVariant number;
    const bool isNumber = position < request.size() && number.ChangeType(VT_I8, &request[position]) == S_OK;
    return isNumber ? number.int64 : 0;
}

KJSVariant numberValue(qint64 number, VARTYPE type = VT_I8)
{
    return jsValue(type, &VARIANT::int64, number);
}

// The members of an object, in the format of an answer.
class MemberList final : public IJSPropertyList, public IJSMember
{
public:
    IJSMember* AddMember(const QString& name, Kind kind, qint32 id, quint32 scopes) override
    {
        for (const KJSVariant& value :
             {jsValue(name), numberValue(kind), numberValue(scopes), numberValue(id), numberValue(0),
              numberValue(VT_EMPTY), numberValue(0)})
            values.push_back(value);
        m_type = values.size() - 2;
        return this;
    }
    void AddParameter(VARTYPE type, const QString& name, Need need) override
    {
        ++values[m_type + 1].int64;
        for (const KJSVariant& value : {numberValue(type), jsValue(name), numberValue(need)})
            values.push_back(value);
    }
    void SetResultType(VARTYPE type) override { values[m_type].int64 = type; }
    void SetResultClass(const QString&) override {}

    KJSVariantList values{1};

private:
    std::size_t m_type = 0;
};

} // namespace

NativeObjects::NativeObjects()
    // Begins above all numbers of earlier processes, which can't have used a million per millisecond.
    : m_lastNumber(QDateTime::currentMSecsSinceEpoch() << 20)
{}

NativeObjects::~NativeObjects()
{
    while (!m_objects.empty())
        release(m_objects.begin()->first);
}

KJSVariantList NativeObjects::answer(const KJSVariantList& request)
{
    const QScopedValueRollback calling(m_callCount, m_callCount + 1);
    const qint64 subject = numberAt(request, Subject);
    const auto object = m_objects.find(subject);
    switch (NativeXRequest(numberAt(request, Code))) {
    case NativeXRequest::ObjectType:
        return {numberValue(object == m_objects.end() ? 0 : object->second.object->GetTypeKey())};
    case NativeXRequest::ObjectIdentity:
        return {numberValue(object == m_objects.end() ? 0 : subject)};
    case NativeXRequest::Members:
        return membersOf(subject);
    case NativeXRequest::Call:
        return call(request);
    case NativeXRequest::Release:
        release(subject);
        return {numberValue(0)};
    case NativeXRequest::Create:
        return create(request);
    }
    return {};
}

void NativeObjects::releaseObjectsOfEndedClients()
{
    std::vector<qint64> abandoned;
    for (const auto& [number, entry] : m_objects) {
        if (!platform::isProcessRunning(entry.client))
            abandoned.push_back(number);
    }
    for (const qint64 number : abandoned)
        release(number);
}

qint64 NativeObjects::add(IVEKJSObject* object, quint32 client, const QByteArray& library)
{
    const auto [type, isNew] = m_types.try_emplace(object->GetTypeKey());
    if (isNew)
        object->DefineType(type->second);
    m_objects[++m_lastNumber] = {object, &type->second, client, library};
    return m_lastNumber;
}

void NativeObjects::release(qint64 number)
{
    // Removed from the list first, because releasing it can release further objects.
    if (const auto entry = m_objects.extract(number)) {
        const LibraryCall running(entry.mapped().library);
        entry.mapped().object->Release();
    }
}

KJSVariantList NativeObjects::membersOf(qint64 typeKey) const
{
    const auto type = m_types.find(typeKey);
    if (type == m_types.end())
        return {};
    MemberList members;
    type->second.Describe(&members);
    return members.values;
}

KJSVariantList NativeObjects::call(const KJSVariantList& request)
{
    const auto entry = m_objects.find(numberAt(request, Subject));
    if (entry == m_objects.end() || request.size() < FirstArgument)
        return {};
    const Entry called = entry->second;
    KJSVariantList arguments(request.begin() + FirstArgument, request.end());
    for (KJSVariant& argument : arguments) {
        if (argument.type != VT_BYREF || !argument.pointer)
            continue;
        const auto object = m_objects.find(argument.int64);
        if (object == m_objects.end())
            return {};
        argument.pointer = object->second.object;
    }

    const LibraryCall running(called.library);
    KJSVariant result;
    const HRESULT status = called.type->InvokeMember(
        called.object, qint32(numberAt(request, Member)), int(numberAt(request, Access)),
        KJCArmumentList({arguments.size(), arguments.data()}), &result);
    if (status < 0)
        return {};
    if (result.type == VT_VOID && result.pointer) {
        const auto object = static_cast<IVEKJSObject*>(result.pointer);
        return {
            numberValue(add(object, quint32(numberAt(request, CallingClient)), called.library), VT_BYREF)};
    }
    // A pointer is useless in another process.
    if (result.type < KJSVariant_FirstKind && (result.type & VT_BYREF))
        result = followReference(result);
    return {result.type == VT_VOID ? KJSVariant() : result};
}

KJSVariantList NativeObjects::create(const KJSVariantList& request)
{
    KJSVariant path = request.size() > CreatingClient ? request[Subject] : KJSVariant();
    const QString file = fromBSTR(path.toBSTR());
    const QByteArray name = QFile::encodeName(file);
    const LibraryCall running(name);
    INativeIntf* const library = loadNativeXLibrary(file);
    IVEKJSObject* const object = library ? library->CreateObject() : nullptr;
    return {numberValue(object ? add(object, quint32(numberAt(request, CreatingClient)), name) : 0)};
}
