#pragma once

#include "platform/Export.h"

class QObject;

namespace platform {

// Cancels the reply, a QNetworkReply, if it has more than 60 cookies or 256 KB of headers, which Qt could
// need minutes to read. Call directly after sending a request to a server that isn't one of the suite's.
CORVANE_PART_EXPORT void limitHeaders(QObject& reply);

} // namespace platform
