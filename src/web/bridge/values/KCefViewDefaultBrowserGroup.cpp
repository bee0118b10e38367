/*
 * Keeps one browser group for each name in a table that lasts as long as the process. The table
 * holds the references, so callers can use plain pointers. Groups and their storage are created on
 * first use.
 */
#include "web/bridge/values/KCefViewDefaultBrowserGroup.h"

#include "platform/kbase/KComObject.h"
#include "web/bridge/values/KBrowserGroupStorage.h"
#include "web/engine/JSCoreHost.h"
#include "web/engine/host/IMAVJSCore.h"

#include <QMap>

namespace {

QMap<QString, kbase::xo_comptr<IJSApiBrowsersGroup>>& groups()
{
    static QMap<QString, kbase::xo_comptr<IJSApiBrowsersGroup>> groups;
    return groups;
}

} // namespace

HRESULT KCefViewDefaultBrowserGroup::QueryInterface(const GUID& identifier, void** object)
{
    return kbase::queryInterface<IJSApiBrowsersGroup>(this, identifier, object);
}

IJSBrowserGroupStorage* KCefViewDefaultBrowserGroup::GetStorage()
{
    if (!m_storage)
        m_storage = kbase::create<KBrowserGroupStorage>();
    return m_storage.get();
}

IJSApiBrowsersGroup* corvane::getDefaultBrowsersGroup(const QString& name)
{
    // A new name gets a null entry here, which is filled through the reference.
    kbase::xo_comptr<IJSApiBrowsersGroup>& group = groups()[name];
    if (!group)
        group = kbase::create<KCefViewDefaultBrowserGroup>(name);
    return group.get();
}

IJSApiBrowsersGroup* corvane::browsersGroupOf(int browserId)
{
    IJSBrowserInfo* browser = browserInfo(browserId);
    return browser ? browser->GetBrowsersGroup() : nullptr;
}

void corvane::clearDefaultBrowsersGroups()
{
    // Only the values go. The groups and storages stay, so pointers to them remain valid.
    for (const auto& group : groups())
        group->GetStorage()->RemoveAll();
}
