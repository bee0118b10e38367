#pragma once

#include "platform/Export.h"

#include <QDateTime>
#include <QString>
#include <QVector>

// What the system knows of running programs.
namespace platform {

// False for a program that has ended, also while its parent hasn't taken notice.
CORVANE_EXPORT bool isProcessRunning(quint32 processId);
// Those whose program file has exactly this name, without its folder.
CORVANE_EXPORT QVector<quint32> processesOf(const QString& programName);

// When this process was started, in local time; invalid when the system doesn't tell.
CORVANE_EXPORT QDateTime ownStartTime();
CORVANE_EXPORT bool isAdministrator();

} // namespace platform
