#pragma once

#include <QByteArray>
#include <QUrl>

// Rules that apply to transfers and requests.
namespace http {

bool isWebAddress(const QUrl& url);
bool isSameServer(const QUrl& one, const QUrl& other);
// Returns whether the text is valid as a method or the name of a header.
bool isToken(const QByteArray& text);
// Returns the text without line breaks, which could start another header.
QByteArray headerValue(QByteArray text);
// Returns whether the header, such as "Cookie", is only for the server for which it was set.
bool isForOneServer(const QByteArray& headerName);

} // namespace http
