#pragma once

#include "platform/Export.h"

#include <QStringList>

class QUrl;

namespace corvane {

// Returns the addresses of those web services whose pages get the session and local addresses: those in the
// product file, and the current addresses of the cloud drive, its dialogs, the accounts and the memberships.
// KDomainMgr::configUpdated() is emitted when the list may have changed.
CORVANE_EXPORT QStringList trustedWebOrigins();
// Returns whether `url` is at one of the addresses of trustedWebOrigins(), over a connection that can't be
// intercepted. To decide what a page may do, use PageTrust instead, which checks more.
CORVANE_EXPORT bool isTrustedOrigin(const QUrl& url);

} // namespace corvane
