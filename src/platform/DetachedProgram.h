#pragma once

#include "platform/Export.h"

#include <QString>
#include <QStringList>

#include <map>

namespace platform {

// A program that is started in a session of its own and isn't ended with this process.
struct DetachedProgram
{
    // The path of the program, or a name that is searched for in the usual folders.
    QString program;
    QStringList arguments;
    QString folder; // the current folder if empty
    // Environment variables that the program gets in addition to those of this process. They replace
    // variables with the same name.
    std::map<QString, QString> variables;

    // Starts the program. Returns its process ID, or 0 if it can't be started.
    CORVANE_EXPORT qint64 start() const;
};

} // namespace platform
