#pragma once

#include "platform/Export.h"

#include <QStringList>

class QUrl;

namespace corvane {

// The suite's own web services, which may know who is signed in: addresses that the product names, and those
// of the drive and the accounts. The list is made when it is first needed.
CORVANE_EXPORT const QStringList& trustedWebOrigins();
// Whether a page comes from one of them, and over a connection that nobody else could have answered.
CORVANE_EXPORT bool isTrustedWebPage(const QUrl& page);

} // namespace corvane
