#include "web/bridge/nativex/SdkVEKJSObjectType.h"

#include "web/engine/host/IJSPropertyList.h"

#include <algorithm>

HRESULT SdkVEKJSObjectType::RegisterMember(const char16_t* name, Kind kind, VARTYPE type, Function function,
                                           void* context, int parameterCount,
                                           const VEKJSParameter* parameters)
{
    if (!name || !function)
        return E_INVALIDARG;
    const QString text = QString::fromUtf16(name);
    if (find(text, kind) != m_members.end())
        return S_OK;

    Member member = {text, type, false, {parameters, parameters + parameterCount}, function, context};
    // Unique, because each registration adds one entry.
    qint32 id = qint32(m_members.size());
    if (kind == Getter) {
        const auto setter = find(text, Setter);
        if (setter != m_members.end()) {
            id = setter->first.first;
            member.isHidden = true;
        }
    } else if (kind == Setter) {
        const auto getter = find(text, Getter);
        if (getter != m_members.end()) {
            auto moved = m_members.extract(getter);
            moved.key().first = id;
            moved.mapped().isHidden = true;
            m_members.insert(std::move(moved));
        }
    }
    m_members.emplace(Key(id, kind), std::move(member));
    return S_OK;
}

std::map<SdkVEKJSObjectType::Key, SdkVEKJSObjectType::Member>::iterator
SdkVEKJSObjectType::find(const QString& name, Kind kind)
{
    return std::find_if(m_members.begin(), m_members.end(), [&](const auto& entry) {
        return entry.first.second == kind && entry.second.name == name;
    });
}

HRESULT SdkVEKJSObjectType::Describe(IJSPropertyList* members) const
{
    for (const auto& [key, member] : m_members) {
        if (member.isHidden)
            continue;
        IJSMember* described = members->AddMember(member.name, IJSPropertyList::Kind(key.second), key.first);
        if (!described)
            continue;
        described->SetResultType(member.type);
        for (const VEKJSParameter& parameter : member.parameters)
            described->AddParameter(parameter.type, {}, IJSMember::Need(parameter.flags));
    }
    return S_OK;
}

HRESULT SdkVEKJSObjectType::InvokeMember(IVEKJSObject* object, qint32 id, int access,
                                         const IJSArgumentList& arguments, KJSVariant* result) const
{
    const Kind kind = access == Read ? Getter : access == Write ? Setter : Method;
    const auto member = m_members.find({id, kind});
    if (member == m_members.end())
        return E_FAIL;
    return member->second.function(object, kind, member->second.context, arguments, result);
}
