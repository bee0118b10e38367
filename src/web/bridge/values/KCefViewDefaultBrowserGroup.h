#pragma once

#include "platform/kbase/xo_comptr.h"
#include "web/engine/host/IJSApiBrowsersGroup.h"

// A group of browsers that were created with the same group name, and the storage that their pages share.
class KCefViewDefaultBrowserGroup : public IJSApiBrowsersGroup
{
public:
    explicit KCefViewDefaultBrowserGroup(const QString& name)
        : m_name(name)
    {}

    HRESULT QueryInterface(const GUID& identifier, void** object) override;

    QString GetName() override { return m_name; }
    QString GetTag() override { return {}; }
    IJSBrowserGroupStorage* GetStorage() override;

private:
    const QString m_name;
    kbase::xo_comptr<IJSBrowserGroupStorage> m_storage;
};

namespace corvane {

// Returns the group with the name. Creates it on the first call and keeps it until the process ends. The
// caller gets no reference. GUI thread only.
CORVANE_EXPORT IJSApiBrowsersGroup* getDefaultBrowsersGroup(const QString& name);
// Returns the browser's group, or null if there is no such browser or it has no group.
IJSApiBrowsersGroup* browsersGroupOf(int browserId);
// Deletes the stored values of all groups.
void clearDefaultBrowsersGroups();

} // namespace corvane
