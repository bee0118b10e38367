#pragma once

#include <csignal>
#include <sys/prctl.h>
#include <sys/wait.h>
#include <type_traits>
#include <unistd.h>

namespace support {

// The user "nobody", as another user of this machine. Only root can act as one.
constexpr uid_t Nobody = 65534;

// Starts a child process that does the work and ends with what it returns, or with 0. Call while this process
// has a single thread. The child is killed when this process ends.
template<typename Work>
pid_t inProcess(Work work)
{
    const pid_t child = ::fork();
    if (child == 0) {
        ::prctl(PR_SET_PDEATHSIG, SIGKILL);
        if constexpr (std::is_void_v<std::invoke_result_t<Work>>) {
            work();
            ::_exit(0);
        } else {
            ::_exit(work());
        }
    }
    return child;
}

// Waits for the child's end and returns its exit code, or -1 if it was killed.
inline int wait(pid_t child)
{
    int status = 0;
    ::waitpid(child, &status, 0);
    return WIFEXITED(status) ? WEXITSTATUS(status) : -1;
}

} // namespace support
