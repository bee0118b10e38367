#pragma once

#include "platform/Export.h"
#include "web/bridge/nativex/IVEKJSObject.h"

#include <map>
#include <vector>

class IJSPropertyList;

// The members of a native library's objects, as they have registered them.
class CORVANE_EXPORT SdkVEKJSObjectType final : public IVEKJSObjectType
{
public:
    // What scripts do with a member; the numbers also travel between processes.
    enum Access { Read, Write, Call };

    HRESULT RegisterMember(const char16_t* name, Kind kind, VARTYPE type, Function function, void* context,
                           int parameterCount, const VEKJSParameter* parameters) override;

    HRESULT Describe(IJSPropertyList* members) const;
    // E_FAIL when there is no such member.
    HRESULT InvokeMember(IVEKJSObject* object, qint32 id, int access, const IJSArgumentList& arguments,
                         KJSVariant* result) const;

private:
    struct Member
    {
        QString name;
        VARTYPE type;
        // Described by the other half of its property.
        bool isHidden;
        std::vector<VEKJSParameter> parameters;
        Function function;
        void* context;
    };
    using Key = std::pair<qint32, Kind>;

    std::map<Key, Member>::iterator find(const QString& name, Kind kind);

    std::map<Key, Member> m_members;
};
