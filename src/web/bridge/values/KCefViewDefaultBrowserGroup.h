#pragma once

#include "platform/kbase/xo_comptr.h"
#include "web/engine/host/IJSApiBrowsersGroup.h"

// Browsers that were asked for under one name, and what their pages keep for each other.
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

// The group of that name, made when it is first asked for. It stays for the life of the process, and the
// caller gets no reference. On the GUI thread.
CORVANE_EXPORT IJSApiBrowsersGroup* getDefaultBrowsersGroup(const QString& name);
// The group of a page's browser; null when there is no such browser, or none for it.
IJSApiBrowsersGroup* browsersGroupOf(int browserId);
// Lets go of all that their pages keep.
void clearDefaultBrowsersGroups();

} // namespace corvane
