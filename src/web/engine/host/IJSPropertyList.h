#pragma once

#include "platform/kbase/VARIANT.h"
#include "web/engine/host/ScriptValues.h"

// One member of an object while it is described.
class IJSMember
{
public:
    enum Need { Required, Optional, TakesAllRemaining };

    // For a property that can be set, the type of its value.
    virtual void AddParameter(VARTYPE type, const QString& name = QString(), Need need = Required) = 0;
    virtual void SetResultType(VARTYPE type) = 0;
    virtual void SetResultClass(const QString& className) = 0;

protected:
    ~IJSMember() = default;
};

// An object's members, as the core wants them before a page's scripts run.
class IJSPropertyList
{
public:
    enum Kind { Method, ReadOnlyProperty, Property };

    // The id comes back with each use of the member. Null when there is one of that name.
    virtual IJSMember* AddMember(const QString& name, Kind kind, qint32 id,
                                 quint32 scopes = JSScope_Void) = 0;

protected:
    ~IJSPropertyList() = default;
};
