#pragma once

#include "platform/Export.h"
#include "platform/KernelEvent.h"

#include <QString>

// Named pipes between the processes of one user: both sides read and write.
namespace platform {

// The socket of the pipe of that name, for anyone who connects to it or listens there. Upper and lower case
// are the same, and a name may begin with "\\.\pipe\". Empty where the user has no runtime folder.
CORVANE_EXPORT QString pipePath(const QString& name);

// Whether this user's process is on the other side.
CORVANE_EXPORT bool isOwnPipe(int pipe);

// Connects to who listens there. While too many others wait for the same, it goes on trying for 5 seconds,
// or until the event is set. -1 when it fails; errno says why.
int connectToPipe(const QString& path, KernelEvent& giveUp);

// Lets more through before the writer has to wait.
void widenPipe(int pipe);

// None of these waits. How many bytes went through: 0 when there is nothing to do at the moment, -1 when
// nothing will any more; errno says why, or is 0 when the other side has ended the connection.
int readPipe(int pipe, char* data, int size);
int writePipe(int pipe, const char* data, int size);
// Both, one behind the other.
int writePipe(int pipe, const char* start, int startSize, const char* data, int size);

// Waits until something can be written; false when the time passes first.
bool waitForRoom(int pipe, int milliseconds);
// Nothing is sent any more. What has arrived can still be read, then reading ends.
void endPipe(int pipe);
CORVANE_EXPORT void closePipe(int pipe);

} // namespace platform
