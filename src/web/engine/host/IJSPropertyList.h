#pragma once

#include "platform/kbase/VARIANT.h"
#include "web/engine/host/ScriptValues.h"

// Describes one member of an object.
class IJSMember
{
public:
    enum Need { Required, Optional, TakesAllRemaining };

    // Adds a parameter. A property with a parameter can be set; the parameter is its value.
    virtual void AddParameter(VARTYPE type, const QString& name = QString(), Need need = Required) = 0;
    virtual void SetResultType(VARTYPE type) = 0;
    virtual void SetResultClass(const QString& className) = 0;

protected:
    ~IJSMember() = default;
};

// The members of an object, which the core requests before a page's scripts run.
class IJSPropertyList
{
public:
    enum Kind { Method, ReadOnlyProperty, Property };

    // Adds a member and returns its description, or null if there is already one with this name. Each use of
    // the member passes `id`.
    virtual IJSMember* AddMember(const QString& name, Kind kind, qint32 id,
                                 quint32 scopes = JSScope_Void) = 0;

protected:
    ~IJSPropertyList() = default;
};
