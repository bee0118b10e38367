#pragma once

#include <QString>

class QNetworkReply;

namespace platform {

// Returns the reply's error text, in which the address is written as addressForLog() returns it.
QString errorForLog(const QNetworkReply& reply);

} // namespace platform
