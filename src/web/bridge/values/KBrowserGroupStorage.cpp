#include "web/bridge/values/KBrowserGroupStorage.h"

#include "platform/kbase/KComObject.h"

HRESULT KBrowserGroupStorage::QueryInterface(const GUID& identifier, void** object)
{
    return kbase::queryInterface<IJSBrowserGroupStorage>(this, identifier, object);
}

// Functions that replace or remove values delete them last, when m_items is valid again: a value can own an
// object whose destructor uses this store.

bool KBrowserGroupStorage::Add(const std::u16string& key, const KJSVariant& value)
{
    // The target of a reference is deleted after the call.
    KJSVariant added = value.type & VT_BYREF ? followReference(value) : value;
    std::swap(m_items[key], added);
    return true;
}

bool KBrowserGroupStorage::Remove(const std::u16string& key)
{
    return !m_items.extract(key).empty();
}

bool KBrowserGroupStorage::RemoveAll()
{
    const auto released = std::exchange(m_items, {});
    return true;
}

bool KBrowserGroupStorage::Exist(const std::u16string& key)
{
    return m_items.count(key) > 0;
}

bool KBrowserGroupStorage::Find(const std::u16string& key, KJSVariant& value)
{
    const auto item = m_items.find(key);
    if (item == m_items.end())
        return false;
    value = item->second;
    return true;
}

bool KBrowserGroupStorage::ItemKey(int index, std::u16string& key)
{
    if (index < 0 || index >= Count())
        return false;
    key = std::next(m_items.begin(), index)->first;
    return true;
}

qint32 KBrowserGroupStorage::Count()
{
    return qint32(m_items.size());
}
