#pragma once

#include <QByteArray>

// Marks the time in which a native library's code runs. If the process crashes meanwhile, the library is
// noted in nativeXCrashFile(), so that the user is asked before it is loaded again. GUI thread only.
class LibraryCall
{
public:
    // library is the library's path, encoded as a file name. It must outlive this object.
    explicit LibraryCall(const QByteArray& library);
    ~LibraryCall();
    Q_DISABLE_COPY(LibraryCall)

    // Installs the signal handlers. Call once, when the program starts.
    static void followCrashes();

private:
    const char* const m_outer;
};
