#include "LibraryCall.h"

#include "web/bridge/nativex/NativeXConfig.h"

#include <QFile>

#include <csignal>
#include <cstring>

#include <fcntl.h>
#include <unistd.h>

namespace {

const char* volatile runningLibrary = nullptr;
QByteArray crashFile;

// Does only what is allowed in a signal handler.
void noteCrash(int signal)
{
    const char* const library = runningLibrary;
    const int file =
        library ? ::open(crashFile.constData(), O_WRONLY | O_APPEND | O_CREAT | O_CLOEXEC, 0600) : -1;
    if (file >= 0 && ::write(file, library, std::strlen(library)) > 0)
        static_cast<void>(!::write(file, "\n", 1));
    std::raise(signal);
}

} // namespace

LibraryCall::LibraryCall(const QByteArray& library)
    : m_outer(runningLibrary)
{
    runningLibrary = library.constData();
}

LibraryCall::~LibraryCall()
{
    runningLibrary = m_outer;
}

void LibraryCall::followCrashes()
{
    crashFile = QFile::encodeName(nativeXCrashFile());
    // If the library has used up the stack, the handler needs another one.
    static char stack[64 * 1024];
    stack_t place = {};
    place.ss_sp = stack;
    place.ss_size = sizeof stack;
    ::sigaltstack(&place, nullptr);
    struct sigaction action = {};
    action.sa_handler = noteCrash;
    action.sa_flags = int(SA_RESETHAND) | SA_ONSTACK;
    for (const int signal : {SIGSEGV, SIGBUS, SIGFPE, SIGILL, SIGABRT})
        ::sigaction(signal, &action, nullptr);
}
