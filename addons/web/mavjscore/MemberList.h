#pragma once

#include "web/engine/host/IJSPropertyList.h"

#include <QJsonArray>

#include <deque>
#include <vector>

class IJSNamespaceProvider;

// The members of a native object, as its native side describes them.
class MemberList final : public IJSPropertyList
{
public:
    class Member final : public IJSMember
    {
    public:
        void AddParameter(VARTYPE type, const QString&, Need need) override
        {
            parameters.push_back(type);
            takesAllRemaining = need == TakesAllRemaining;
        }
        void SetResultType(VARTYPE) override {}
        void SetResultClass(const QString&) override {}

        // Returns the type of an argument, or VT_VARIANT if any type is allowed.
        VARTYPE typeOf(std::size_t argument) const
        {
            if (argument < parameters.size())
                return parameters[argument];
            return takesAllRemaining ? parameters.back() : VARTYPE(VT_VARIANT);
        }

        QString name;
        Kind kind = Method;
        qint32 id = 0;
        quint32 scopes = 0;
        // The namespace provider of the member, or null if the member isn't part of a namespace.
        IJSNamespaceProvider* provider = nullptr;
        std::vector<VARTYPE> parameters;
        bool takesAllRemaining = false;
    };

    IJSMember* AddMember(const QString& name, Kind kind, qint32 id, quint32 scopes) override;

    // Sets the provider of the members that are added from now on.
    void setProvider(IJSNamespaceProvider* provider) { m_provider = provider; }
    // Returns the member with the index, or null if there is none.
    const Member* member(int index) const;
    QJsonArray toJson() const;

private:
    IJSNamespaceProvider* m_provider = nullptr;
    // A deque, because callers keep the address of a member while they add others.
    std::deque<Member> m_members;
};
