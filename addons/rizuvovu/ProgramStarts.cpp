#include "ProgramStarts.h"

#include "SandboxManager.h"

#include <cerrno>

#include <spawn.h>
#include <unistd.h>

namespace {

// The places in StartFunctions.
enum Function : unsigned { Execv, Execve, Execvp, Execvpe, PosixSpawn, PosixSpawnp };

template<Function function, typename... Arguments>
struct Start
{
    template<int (*start)(const char*, Arguments...)>
    static int orRefuse(const char* path, Arguments... arguments)
    {
        if (SandboxManager::instance().mayStart(function, path, __builtin_return_address(0)))
            return start(path, arguments...);
        errno = EACCES;
        return -1;
    }
};

template<Function function, int (*start)(pid_t*, const char*, const posix_spawn_file_actions_t*,
                                         const posix_spawnattr_t*, char* const*, char* const*)>
int spawnOrRefuse(pid_t* process, const char* path, const posix_spawn_file_actions_t* actions,
                  const posix_spawnattr_t* attributes, char* const* arguments, char* const* environment)
{
    if (SandboxManager::instance().mayStart(function, path, __builtin_return_address(0)))
        return start(process, path, actions, attributes, arguments, environment);
    return EACCES;
}

template<typename Replacement>
Redirection redirection(Function function, Replacement* replacement)
{
    return {StartFunctions[function].name, reinterpret_cast<void*>(replacement)};
}

} // namespace

std::vector<Redirection> programStarts()
{
    using Words = char* const*;
    return {
        redirection(Execv, &Start<Execv, Words>::orRefuse<::execv>),
        redirection(Execve, &Start<Execve, Words, Words>::orRefuse<::execve>),
        redirection(Execvp, &Start<Execvp, Words>::orRefuse<::execvp>),
        redirection(Execvpe, &Start<Execvpe, Words, Words>::orRefuse<::execvpe>),
        redirection(PosixSpawn, &spawnOrRefuse<PosixSpawn, ::posix_spawn>),
        redirection(PosixSpawnp, &spawnOrRefuse<PosixSpawnp, ::posix_spawnp>),
    };
}
