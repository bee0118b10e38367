#pragma once

#include "platform/Export.h"

#include <QPointer>
#include <QString>

namespace corvane {

// A watch of the remote configuration that can't be passed on yet.
struct PendingWatch
{
    qint64 projectId;
    qint64 id; // of the watched module, or 0 for a watch of the whole project
    QPointer<QObject> receiver;
    QString member; // as written by SLOT()

    bool operator==(const PendingWatch& other) const
    {
        return projectId == other.projectId && id == other.id && receiver == other.receiver &&
               member == other.member;
    }
};

// Calls a watch of the remote configuration on the receiver's thread. `member` is written as by SLOT(). It
// can have two parameters, for the two IDs, or fewer.
CORVANE_EXPORT void callWatch(QObject* receiver, const QString& member, qint64 projectId, qint64 id = 0);

} // namespace corvane
