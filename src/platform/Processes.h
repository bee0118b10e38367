#pragma once

#include "platform/KernelEvent.h"

#include <QDateTime>
#include <QString>
#include <QVector>

// Functions about running processes and the user who runs them.
namespace platform {

// Returns whether the process is running. A process that has ended isn't, even if its parent hasn't noticed
// yet.
CORVANE_EXPORT bool isProcessRunning(quint32 processId);
// Returns a handle that is signalled when the process has ended, or -1 if there is no such process. The
// caller must close it.
CORVANE_TEST_EXPORT KernelHandle openProcess(qint64 processId);
// Returns the IDs of the processes whose program file has exactly this name, without the folder.
CORVANE_TEST_EXPORT QVector<quint32> processesOf(const QString& programName);

// Returns whether the file can be run. Returns false for the names of documents, images and similar files,
// which are opened instead, even if somebody has made them executable.
bool isProgramFile(const QString& file);

// Returns the local time at which this process was started, or an invalid time if it is unknown.
QDateTime ownStartTime();
CORVANE_TEST_EXPORT bool isAdministrator();
// Returns the name of the user with whose rights this process runs, or an empty string if the system has no
// name for the user.
CORVANE_EXPORT QString userName();

} // namespace platform
