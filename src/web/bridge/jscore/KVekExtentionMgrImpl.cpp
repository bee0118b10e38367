/*
 * Keeps the registered objects under rising IDs, each open to all browsers or only to those of one
 * group. GetProperties() offers a page the entries that it may see, with their IDs, and
 * GetCreateFunc() later turns such an ID into the creating function. A removed object's ID isn't
 * given to the next one.
 */
#include "web/bridge/jscore/KVekExtentionMgrImpl.h"

#include "web/bridge/values/KCefViewDefaultBrowserGroup.h"
#include "web/engine/host/IJSPropertyList.h"

#include <algorithm>

HRESULT KVekExtentionMgrImpl::AddObject(const QString& name, JSApiFunc create, IJSApiBrowsersGroup* group)
{
    // An entry for all groups blocks its name for every group. An entry for group A doesn't block
    // the same name for group B.
    const bool isTaken = std::any_of(m_objects.begin(), m_objects.end(), [&](const auto& object) {
        const Entry& entry = object.second;
        return entry.name == name && (!entry.group || entry.group.get() == group);
    });
    if (isTaken)
        return E_FAIL;
    m_objects[m_nextId++] = {group, create, name};
    return S_OK;
}

HRESULT KVekExtentionMgrImpl::RemoveObject(const QString& name, IJSApiBrowsersGroup* group)
{
    // The group must match exactly, so null removes only an entry that is open to all. A name that
    // isn't found still gives S_OK.
    const auto object = std::find_if(m_objects.begin(), m_objects.end(), [&](const auto& candidate) {
        return candidate.second.name == name && candidate.second.group.get() == group;
    });
    if (object != m_objects.end())
        m_objects.erase(object);
    return S_OK;
}

// Returns null for an unknown ID and for an entry of another group. The pointer is valid only
// until the entry is removed.
KVekExtentionMgrImpl::Entry* KVekExtentionMgrImpl::find(const JSContextEnv& caller, quint32 id)
{
    const auto object = m_objects.find(id);
    if (object == m_objects.end())
        return nullptr;
    const IJSApiBrowsersGroup* const group = object->second.group.get();
    return !group || group == corvane::browsersGroupOf(caller.browserId) ? &object->second : nullptr;
}

HRESULT KVekExtentionMgrImpl::GetCreateFunc(const JSContextEnv& caller, quint32 id, JSApiFunc& create)
{
    // Leaves create unchanged if the caller may not use the ID.
    if (const Entry* const entry = find(caller, id))
        create = entry->create;
    return S_OK;
}

HRESULT KVekExtentionMgrImpl::GetProperties(const JSContextEnv& caller, IJSPropertyList* members)
{
    if (!members)
        return E_POINTER;
    // Applies the same rule as find(), so pages are offered only what find() will grant them.
    const IJSApiBrowsersGroup* const group = corvane::browsersGroupOf(caller.browserId);
    for (const auto& [id, entry] : m_objects) {
        if (!entry.group || entry.group.get() == group)
            members->AddMember(entry.name, IJSPropertyList::ReadOnlyProperty, qint32(id));
    }
    return S_OK;
}
