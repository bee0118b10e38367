#pragma once

#include "platform/Export.h"

#include <QUrl>

class QNetworkReply;

namespace platform {

// Returns the address without its user, query and fragment, which can contain sessions. If the address is
// itself a document or a script, returns its scheme. Every address that is logged or reported must be passed
// through this function.
CORVANE_EXPORT QString addressForLog(const QUrl& address);

// Returns the reply's error text, in which the address is written as addressForLog() returns it.
CORVANE_EXPORT QString errorForLog(const QNetworkReply& reply);

} // namespace platform
