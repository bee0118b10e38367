#include "BrowserOwners.h"

#include "web/engine/JSCoreHost.h"
#include "web/engine/host/IMAVJSCore.h"

bool BrowserOwners::add(const ExtensionAuthInfo& information)
{
    // Code that only shows the owner's pages registers without permissions, which mustn't remove the existing
    // ones.
    auto& known = m_information[{information.ownerName, information.informationKey}];
    if (information.information)
        known = information.information;
    return true;
}

bool BrowserOwners::associate(const ExtensionAuthAssociation& association)
{
    const Key key(association.ownerName, association.informationKey);
    if (!m_information.contains(key))
        return false;
    // Removes closed browsers, whose IDs are never reused.
    IMAVJSCore* const core = corvane::GetMAVJSCore();
    for (auto browser = m_browsers.begin(); core && browser != m_browsers.end();)
        browser = core->GetBrowserInfo(browser.key()) ? std::next(browser) : m_browsers.erase(browser);
    m_browsers[association.browserId] = key;
    return true;
}

kbase::xo_comptr<IExtensionAuthInfo> BrowserOwners::informationOf(qint32 browserId) const
{
    const auto key = m_browsers.find(browserId);
    return key == m_browsers.end() ? nullptr : m_information.value(*key);
}
