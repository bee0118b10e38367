#pragma once

#include "platform/Export.h"

class QObject;

namespace platform {

// Cancels the reply, a QNetworkReply, if it has so many or so long headers that Qt would need seconds or
// minutes to read them. Call directly after sending a request to a server that isn't one of the suite's.
CORVANE_PART_EXPORT void limitHeaders(QObject& reply);

} // namespace platform
