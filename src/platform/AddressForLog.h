#pragma once

#include "platform/Export.h"

#include <QUrl>

class QNetworkReply;

namespace platform {

// Returns the address without its user, query and fragment, which may hold sessions. Every address that is
// logged or reported goes through here. If the address is itself a document or a script, returns its scheme.
CORVANE_EXPORT QString addressForLog(const QUrl& address);

// Returns the reply's error text, in which the address is written as addressForLog() returns it.
CORVANE_EXPORT QString errorForLog(const QNetworkReply& reply);

} // namespace platform
