#pragma once

#include <QPointer>
#include <QString>

namespace vek::zarn {
class CallAnswer;
}

// The object that receives a call's result. `member` is the name of a slot with the arguments (bool ok,
// QString id, result). `result` has the type that the slot declares, and is empty if the call has failed.
struct Receiver
{
    QPointer<QObject> object;
    QString member;
};

// Calls the receiver's member on the receiver's thread. If `answer` has no type, the call has failed.
void deliver(const Receiver& receiver, const QString& callId, const vek::zarn::CallAnswer& answer,
             Qt::ConnectionType connection);
