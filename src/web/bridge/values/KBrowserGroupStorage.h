#pragma once

#include "web/engine/KJSVariant.h"
#include "web/engine/host/IJSApiBrowsersGroup.h"

#include <map>

// The values that the pages of a browser group share. They are stored in memory only. Owned by the group.
class CORVANE_EXPORT KBrowserGroupStorage : public IJSBrowserGroupStorage
{
public:
    HRESULT QueryInterface(const GUID& identifier, void** object) override;

    bool Add(const std::u16string& key, const KJSVariant& value) override;
    bool Remove(const std::u16string& key) override;
    bool RemoveAll() override;
    bool Exist(const std::u16string& key) override;
    bool Find(const std::u16string& key, KJSVariant& value) override;
    bool ItemKey(int index, std::u16string& key) override;
    qint32 Count() override;

private:
    std::map<std::u16string, KJSVariant> m_items;
};
