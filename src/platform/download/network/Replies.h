#pragma once

#include <QPointer>
#include <QString>

class QNetworkReply;

namespace platform {

// Returns the reply's error text, in which the address is written as addressForLog() returns it.
QString errorForLog(const QNetworkReply& reply);

// Cancels and deletes the reply, if there is one, and sets the pointer to null. owner gets no more signals.
void dropReply(QPointer<QNetworkReply>& reply, const QObject* owner);

} // namespace platform
