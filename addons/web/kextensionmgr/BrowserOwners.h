#pragma once

#include "platform/kbase/xo_comptr.h"
#include "web/bridge/jscore/IExtensionMgr.h"

#include <QPair>

// Whose each browser is, and what its owner has said about it.
class BrowserOwners
{
public:
    bool add(const ExtensionAuthInfo& information);
    // False when the owner has said nothing under that key.
    bool associate(const ExtensionAuthAssociation& association);
    // Null when all is allowed.
    kbase::xo_comptr<IExtensionAuthInfo> informationOf(qint32 browserId) const;

private:
    using Key = QPair<QString, QString>;

    QHash<Key, kbase::xo_comptr<IExtensionAuthInfo>> m_information;
    QHash<qint32, Key> m_browsers;
};
