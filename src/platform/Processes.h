#pragma once

#include "platform/KernelEvent.h"

#include <QDateTime>
#include <QString>
#include <QVector>

// What the system knows of running programs.
namespace platform {

// False for a program that has ended, also while its parent hasn't taken notice.
CORVANE_EXPORT bool isProcessRunning(quint32 processId);
// A handle that is signalled when the program has ended, -1 when there is no such program. The caller closes
// it.
CORVANE_TEST_EXPORT KernelHandle openProcess(qint64 processId);
// Those whose program file has exactly this name, without its folder.
CORVANE_TEST_EXPORT QVector<quint32> processesOf(const QString& programName);

// Returns whether the file can be run and isn't a document, an image or the like by its name, which is opened
// even if somebody has made it executable.
bool isProgramFile(const QString& file);

// When this process was started, in local time; invalid when the system doesn't tell.
QDateTime ownStartTime();
CORVANE_TEST_EXPORT bool isAdministrator();
// Whose rights this process has; empty when the system has no name for them.
CORVANE_EXPORT QString userName();

} // namespace platform
