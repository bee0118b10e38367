#pragma once

#include "platform/Export.h"
#include "platform/KernelEvent.h"

#include <QString>

// Named pipes between processes of the same user. Both sides can read and write.
namespace platform {

// Returns the path of the pipe's socket, for connecting and for listening. `name` ignores case and may begin
// with "\\.\pipe\". If the user has no runtime folder, returns an empty string.
CORVANE_EXPORT QString pipePath(const QString& name);

// Returns whether the process on the other side belongs to the same user.
CORVANE_EXPORT bool isOwnPipe(int pipe);

// Connects to the process that listens at `path`. If too many others are waiting, tries again for 5 seconds,
// or until giveUp is set. Returns the pipe. If that fails, returns -1 and sets errno.
CORVANE_PART_EXPORT int connectToPipe(const QString& path, KernelEvent& giveUp);

// Enlarges the pipe's buffer, so that writing has to wait less often.
CORVANE_PART_EXPORT void widenPipe(int pipe);

// Reads without waiting. Returns the number of bytes, 0 if there are none at the moment, or -1 if none will
// follow. Then errno contains the reason, or 0 if the other side has closed the connection.
CORVANE_PART_EXPORT int readPipe(int pipe, char* data, int size);
// Writes without waiting. Returns the number of bytes, 0 if there is no room at the moment, or -1 if nothing
// can be written any more. Then errno contains the reason.
CORVANE_PART_EXPORT int writePipe(int pipe, const char* data, int size);
// Writes `start` and then `data`, like the overload with one buffer. Returns the total number of bytes.
CORVANE_PART_EXPORT int writePipe(int pipe, const char* start, int startSize, const char* data, int size);

// Waits until something can be written. Returns false if that isn't possible in time.
CORVANE_PART_EXPORT bool waitForRoom(int pipe, int milliseconds);
// Ends writing. Data that was already sent in either direction can still be read.
CORVANE_PART_EXPORT void endPipe(int pipe);
CORVANE_EXPORT void closePipe(int pipe);

} // namespace platform
