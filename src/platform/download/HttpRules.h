#pragma once

#include "platform/Export.h"

#include <QByteArray>
#include <QUrl>

// Rules that apply to transfers and requests.
namespace http {

// Returns whether requests can be sent: there must be an application object.
CORVANE_PART_EXPORT bool canSend();
CORVANE_PART_EXPORT bool isWebAddress(const QUrl& url);
CORVANE_PART_EXPORT bool isSameServer(const QUrl& one, const QUrl& other);
// Returns whether the text is valid as a method or the name of a header.
bool isToken(const QByteArray& text);
// Returns the text without line breaks, which could start another header.
QByteArray headerValue(QByteArray text);
// Returns whether the header, such as "Cookie", is only for the server for which it was set.
CORVANE_PART_EXPORT bool isForOneServer(const QByteArray& headerName);

} // namespace http
