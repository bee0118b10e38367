#include "MemberList.h"

#include <algorithm>

IJSMember* MemberList::AddMember(const QString& name, Kind kind, qint32 id, quint32 scopes)
{
    const auto hasName = [&](const Member& member) { return member.name == name; };
    if (std::any_of(m_members.begin(), m_members.end(), hasName))
        return nullptr;
    Member& member = m_members.emplace_back();
    member.name = name;
    member.kind = kind;
    member.id = id;
    member.scopes = scopes;
    member.provider = m_provider;
    return &member;
}

const MemberList::Member* MemberList::member(int index) const
{
    return index >= 0 && index < int(m_members.size()) ? &m_members[std::size_t(index)] : nullptr;
}

QJsonArray MemberList::toJson() const
{
    QJsonArray members;
    for (const Member& member : m_members)
        members.append(QJsonArray{member.name, int(member.kind)});
    return members;
}
