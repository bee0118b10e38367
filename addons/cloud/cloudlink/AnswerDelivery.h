#pragma once

#include <QPointer>
#include <QString>

namespace vek::zarn {
class CallAnswer;
}

// Who waits for a call's answer: a member of an object, by its bare name, which takes (bool ok, QString id,
// answer). The answer comes as the type that the member names, and empty when the call has failed.
struct Receiver
{
    QPointer<QObject> object;
    QString member;
};

// Without a type the call has failed. The member is called on the receiver's thread.
void deliver(const Receiver& receiver, const QString& callId, const vek::zarn::CallAnswer& answer,
             Qt::ConnectionType connection);
