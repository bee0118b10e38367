#pragma once

#include "platform/Export.h"
#include "platform/kbase/xo_comptr.h"
#include "web/bridge/jscore/JSApiFunc.h"
#include "web/engine/host/IJSApiBrowsersGroup.h"

#include <map>

class IJSPropertyList;

// Native objects that pages find by name, with the functions that make them. All on the GUI thread.
class CORVANE_EXPORT KVekExtentionMgrImpl
{
public:
    // With a group, only its pages know the object. E_FAIL when the name is taken, there or for all pages.
    virtual HRESULT AddObject(const QString& name, JSApiFunc create, IJSApiBrowsersGroup* group = nullptr);
    HRESULT RemoveObject(const QString& name, IJSApiBrowsersGroup* group = nullptr);

    // The function stays as it was where this page has no member of that id.
    virtual HRESULT GetCreateFunc(const JSContextEnv& caller, quint32 id, JSApiFunc& create);
    // Describes what this page has.
    HRESULT GetProperties(const JSContextEnv& caller, IJSPropertyList* members);

protected:
    struct Entry
    {
        kbase::xo_comptr<IJSApiBrowsersGroup> group; // null for all pages
        JSApiFunc create = nullptr;
        QString name;
    };

    ~KVekExtentionMgrImpl() = default;
    // Null where this page has no such member: it could have guessed the number.
    Entry* find(const JSContextEnv& caller, quint32 id);

private:
    // By the ids that pages know, which are never used again.
    std::map<quint32, Entry> m_objects;
    quint32 m_nextId = 0;
};
