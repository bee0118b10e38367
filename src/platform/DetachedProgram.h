#pragma once

#include "platform/Export.h"

#include <QString>
#include <QStringList>

#include <map>

namespace platform {

// A program that goes on without this one, in a session of its own.
struct DetachedProgram
{
    // A path, or a name that is looked for in the usual folders.
    QString program;
    QStringList arguments;
    QString folder; // the current one when empty
    // Besides those of this process, or in their place.
    std::map<QString, QString> variables;

    // Its process id; 0 when it can't be started.
    CORVANE_EXPORT qint64 start() const;
};

} // namespace platform
