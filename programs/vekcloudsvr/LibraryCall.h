#pragma once

#include <QByteArray>

// Marks the time in which the code of a native library runs. If the process crashes meanwhile, the library is
// recorded in nativeXCrashFile(), so that the user is asked before it is loaded again. GUI thread only.
class LibraryCall
{
public:
    // `library` is the path of the library, encoded as a file name. It must exist longer than this object.
    explicit LibraryCall(const QByteArray& library);
    ~LibraryCall();
    Q_DISABLE_COPY(LibraryCall)

    // Starts recording crashes. Call once, when the program starts.
    static void followCrashes();

private:
    const char* const m_outer;
};
