#pragma once

#include "platform/Export.h"

#include <QStringList>

class QUrl;

namespace corvane {

// Those few of the suite's web services whose pages get the session and local addresses: what the product
// names, and the drive with its dialogs, the accounts and the memberships where they are now.
// KDomainMgr::configUpdated tells of another list.
CORVANE_EXPORT QStringList trustedWebOrigins();
// Whether the address is at one of them, and over a connection that nobody else could have answered. Pages
// are judged by PageTrust alone, which knows more.
CORVANE_EXPORT bool isTrustedOrigin(const QUrl& url);

} // namespace corvane
