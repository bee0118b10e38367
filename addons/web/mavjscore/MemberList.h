#pragma once

#include "web/engine/host/IJSPropertyList.h"

#include <QJsonArray>

#include <deque>
#include <vector>

class IJSNamespaceProvider;

// What an object of pages has, as its native side describes it.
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

        // The type that an argument is wanted in; VT_VARIANT when any will do.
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
        // Null for members of an object of its own.
        IJSNamespaceProvider* provider = nullptr;
        std::vector<VARTYPE> parameters;
        bool takesAllRemaining = false;
    };

    IJSMember* AddMember(const QString& name, Kind kind, qint32 id, quint32 scopes) override;

    // Who describes the members that are added from now on.
    void setProvider(IJSNamespaceProvider* provider) { m_provider = provider; }
    // Null when there are fewer.
    const Member* member(int index) const;
    QJsonArray toJson() const;

private:
    IJSNamespaceProvider* m_provider = nullptr;
    // Whoever describes a member keeps its address meanwhile.
    std::deque<Member> m_members;
};
