#pragma once

#include "platform/Export.h"
#include "web/bridge/nativex/IVEKJSObject.h"

#include <map>
#include <vector>

class IJSPropertyList;

// The registered members of a type of native objects.
class CORVANE_EXPORT SdkVEKJSObjectType final : public IVEKJSObjectType
{
public:
    // The ways in which a script uses a member. The numbers are also sent between processes.
    enum Access { Read, Write, Call };

    HRESULT RegisterMember(const char16_t* name, Kind kind, VARTYPE type, Function function, void* context,
                           int parameterCount, const VEKJSParameter* parameters) override;

    HRESULT Describe(IJSPropertyList* members) const;
    // Uses a member of an object. Returns E_FAIL if there is no such member.
    HRESULT InvokeMember(IVEKJSObject* object, qint32 id, int access, const IJSArgumentList& arguments,
                         KJSVariant* result) const;

private:
    struct Member
    {
        QString name;
        VARTYPE type;
        // Whether the member isn't listed, because it is the getter or setter of a property that is already
        // listed.
        bool isHidden;
        std::vector<VEKJSParameter> parameters;
        Function function;
        void* context;
    };
    using Key = std::pair<qint32, Kind>;

    std::map<Key, Member>::iterator find(const QString& name, Kind kind);

    std::map<Key, Member> m_members;
};
