#pragma once

#include <QByteArray>
#include <QUrl>

// What transfers and requests hold to alike.
namespace http {

bool isWebAddress(const QUrl& url);
bool isSameServer(const QUrl& one, const QUrl& other);
// Whether the text may be a method or the name of a header.
bool isToken(const QByteArray& text);
// A line break would begin a header that nobody has set.
QByteArray headerValue(QByteArray text);
// Only for the server that it was written for: "Cookie" and the like.
bool isForOneServer(const QByteArray& headerName);

} // namespace http
