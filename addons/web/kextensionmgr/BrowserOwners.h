#pragma once

#include "platform/kbase/xo_comptr.h"
#include "web/bridge/jscore/IExtensionMgr.h"

#include <QPair>

// The owners of browsers, and the permissions that the owners have registered.
class BrowserOwners
{
public:
    bool add(const ExtensionAuthInfo& information);
    // Applies the registered permissions to a browser. Returns false if the owner has registered none with
    // that key.
    bool associate(const ExtensionAuthAssociation& association);
    // Returns the browser's permissions, or null if its pages may use all objects.
    kbase::xo_comptr<IExtensionAuthInfo> informationOf(qint32 browserId) const;

private:
    using Key = QPair<QString, QString>;

    QHash<Key, kbase::xo_comptr<IExtensionAuthInfo>> m_information;
    QHash<qint32, Key> m_browsers;
};
