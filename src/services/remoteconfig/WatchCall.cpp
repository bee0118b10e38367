/*
 * Finds a receiver's method at run time by the text that SLOT() produces and invokes it with the
 * two IDs. If the receiver has no such method, nothing is called.
 */
#include "services/remoteconfig/WatchCall.h"

#include <QMetaMethod>

void corvane::callWatch(QObject* receiver, const QString& member, qint64 projectId, qint64 id)
{
    // Skips the first character, with which SLOT() marks a slot.
    const QByteArray signature = QMetaObject::normalizedSignature(member.mid(1).toLatin1().constData());
    const int index = receiver->metaObject()->indexOfMethod(signature.constData());
    if (index >= 0)
        receiver->metaObject()->method(index).invoke(receiver, Qt::AutoConnection, Q_ARG(qint64, projectId),
                                                     Q_ARG(qint64, id));
}
