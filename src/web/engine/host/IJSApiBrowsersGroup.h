#pragma once

#include "platform/kbase/IUnknown.h"
#include "web/engine/host/ScriptValues.h"

#include <string>

// The storage that the pages of a group share while the program runs. Keys are compared by their code units.
class IJSBrowserGroupStorage : public IUnknown
{
public:
    static constexpr GUID iid{"57BAFE90-E801-409D-B6FF-81B6492DED8F"};

    virtual bool Add(const std::u16string& key, const KJSVariant& value) = 0;
    virtual bool Remove(const std::u16string& key) = 0;
    virtual bool RemoveAll() = 0;
    virtual bool Exist(const std::u16string& key) = 0;
    virtual bool Find(const std::u16string& key, KJSVariant& value) = 0;
    virtual bool ItemKey(int index, std::u16string& key) = 0;
    virtual qint32 Count() = 0;
};

// Browsers that belong together, such as those of one plug-in.
class IJSApiBrowsersGroup : public IUnknown
{
public:
    static constexpr GUID iid{"699FFAA7-2FB1-4C53-88AE-D0EABF057CD5"};

    virtual QString GetName() = 0;
    virtual QString GetTag() = 0;
    // Returns the group's storage, which is created by the first call. Owned by the group.
    virtual IJSBrowserGroupStorage* GetStorage() = 0;
};

// An optional interface of groups whose pages are files on this machine.
class IJSApiPageSource : public IUnknown
{
public:
    static constexpr GUID iid{"EE6A2751-3FB3-4C19-8AD6-B3062E23DF61"};

    // Returns the host that the folder replaces for the group's browsers, for example "pages.example".
    virtual QString GetHost() = 0;
    virtual QString GetRootFolder() = 0;
};
