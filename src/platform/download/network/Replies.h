#pragma once

#include <QNetworkRequest>
#include <QPointer>
#include <QString>

#include <chrono>

class QNetworkReply;

namespace platform {

// The part of a reply that may wait until it is read, in bytes. If a server sends single bytes, Qt needs
// minutes to read a megabyte of them, and all requests share a thread.
constexpr int LargestUnread = 128 << 10;

// Returns a request that follows no redirections, and neither sends nor stores cookies or passwords: requests
// of several accounts share connections.
QNetworkRequest requestWithoutCookies(const QUrl& url);

// Returns how long the end of a body may need to reach the server after all of it was passed to the system.
std::chrono::milliseconds timeToArrive(qint64 bodySize);

// Returns the reply's error text, in which the address is written as addressForLog() returns it.
QString errorForLog(const QNetworkReply& reply);

// Cancels and deletes the reply, if there is one, and sets the pointer to null. `owner` gets no more signals.
void dropReply(QPointer<QNetworkReply>& reply, const QObject* owner);

} // namespace platform
