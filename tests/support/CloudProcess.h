#pragma once

#include "platform/Processes.h"

#include <QDir>
#include <QFile>

#include <algorithm>

namespace support {

// Returns the ID of this test's cloud service, or 0 if it isn't running.
inline pid_t cloudProcess()
{
    // Skips the processes of other tests, which have other folders.
    for (const quint32 id : platform::processesOf("zarn")) {
        QFile environment(QString("/proc/%1/environ").arg(id));
        const QByteArray home = "XDG_RUNTIME_DIR=" + qgetenv("XDG_RUNTIME_DIR");
        if (environment.open(QFile::ReadOnly) && environment.readAll().split('\0').contains(home))
            return pid_t(id);
    }
    return 0;
}

// Returns whether all threads of the process are stopped.
inline bool isStopped(pid_t process)
{
    const QDir threads(QString("/proc/%1/task").arg(process));
    const QStringList ids = threads.entryList(QDir::Dirs | QDir::NoDotAndDotDot);
    return std::all_of(ids.begin(), ids.end(), [&](const QString& id) {
        QFile status(threads.filePath(id + "/status"));
        return status.open(QFile::ReadOnly) && status.readAll().contains("State:\tT");
    });
}

} // namespace support
