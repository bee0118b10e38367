#pragma once

#include "platform/Export.h"
#include "platform/kbase/xo_comptr.h"
#include "web/bridge/jscore/JSApiFunc.h"
#include "web/engine/host/IJSApiBrowsersGroup.h"

#include <map>

class IJSPropertyList;

// The native objects that pages find by name, with the functions that create them. GUI thread only.
class CORVANE_EXPORT KVekExtentionMgrImpl
{
public:
    // Registers an object. If `group` isn't null, only the group's pages can find the object. Returns E_FAIL
    // if the name is in use, in the group or for all pages.
    virtual HRESULT AddObject(const QString& name, JSApiFunc create, IJSApiBrowsersGroup* group = nullptr);
    HRESULT RemoveObject(const QString& name, IJSApiBrowsersGroup* group = nullptr);

    // Finds the function that creates a member. If the page has no such member, leaves `create` unchanged.
    virtual HRESULT GetCreateFunc(const JSContextEnv& caller, quint32 id, JSApiFunc& create);
    // Describes the objects that the page finds.
    HRESULT GetProperties(const JSContextEnv& caller, IJSPropertyList* members);

protected:
    struct Entry
    {
        kbase::xo_comptr<IJSApiBrowsersGroup> group; // null for all pages
        JSApiFunc create = nullptr;
        QString name;
    };

    ~KVekExtentionMgrImpl() = default;
    // Returns the page's member, or null if the page has no such member. Pages can guess IDs, so the group is
    // checked.
    Entry* find(const JSContextEnv& caller, quint32 id);

private:
    // The objects, keyed by the IDs that pages know. An ID is never used again.
    std::map<quint32, Entry> m_objects;
    quint32 m_nextId = 0;
};
