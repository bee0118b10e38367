/*
 * Provides replacements for the C library's functions that start programs. Each asks
 * SandboxManager::mayStart(), giving its index, the path and an address in the calling code, and
 * calls the original only if that agrees. Otherwise it fails in the way callers of the original
 * expect, with EACCES. programStarts() pairs the replacements with their names for
 * redirectImports(), which must be in the same library: it leaves that one out, so the calls here
 * reach the originals.
 */
#include "ProgramStarts.h"

#include "SandboxManager.h"

#include <cerrno>
#include <cstdarg>
#include <cstdio>
#include <cstdlib>

#include <alloca.h>
#include <fcntl.h>
#include <limits.h>
#include <spawn.h>
#include <unistd.h>

namespace {

// The indexes in StartFunctions.
enum Function : unsigned {
    // The order must be that of StartFunctions, because redirection() looks up the name by this
    // index.
    Execv,
    Execve,
    Execvp,
    Execvpe,
    PosixSpawn,
    PosixSpawnp,
    Execl,
    Execle,
    Execlp,
    Fexecve,
    System,
    Popen,
    Execveat
};

constexpr char Shell[] = "/bin/sh";
// Has the form of a wait status: 127 << 8 is 32512, from which WEXITSTATUS() gets 127.
constexpr int NoShell = 127 << 8; // the result of system() if the shell can't be started

// Covers the functions that take a path and then fixed arguments. Start<Execve, Words,
// Words>::orRefuse<::execve> has the same signature as execve().
template<Function function, typename... Arguments>
struct Start
{
    template<int (*start)(const char*, Arguments...)>
    static int orRefuse(const char* path, Arguments... arguments)
    {
        // The return address is taken in the replacement itself, where it still points into the
        // caller.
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
    // Unlike the exec functions, these return the error's number instead of setting errno.
    return EACCES;
}

// Replaces functions with separate arguments. The caller can be a forked child, which can't allocate memory.
template<Function function>
int startWithList(const char* path, const char* first, ...)
{
    if (!SandboxManager::instance().mayStart(function, path, __builtin_return_address(0))) {
        errno = EACCES;
        return -1;
    }
    va_list list;
    va_start(list, first);
    // Includes the null at the end. For "ls", "-l", null the loop counts up to 3, and the second
    // pass copies these three.
    size_t count = 1;
    for (const char* argument = first; argument; argument = va_arg(list, const char*))
        ++count;
    va_end(list);
    // Memory on the stack needs no lock of the allocator, which another thread may have held
    // during the fork.
    auto** const arguments = static_cast<char**>(alloca(count * sizeof(char*)));
    va_start(list, first);
    arguments[0] = const_cast<char*>(first);
    for (size_t i = 1; i < count; ++i)
        arguments[i] = va_arg(list, char*);
    // Only execle() has an argument behind the null. The second pass has just read that null, so
    // the environment is next.
    char* const* const environment = function == Execle ? va_arg(list, char* const*) : environ;
    va_end(list);
    return function == Execlp ? ::execvp(path, arguments) : ::execve(path, arguments, environment);
}

// The caller's address is a parameter, because a return address taken here would lie in this
// library.
bool mayStartFile(Function function, int file, const void* caller)
{
    char link[32];
    char path[PATH_MAX];
    std::snprintf(link, sizeof link, "/proc/self/fd/%d", file);
    const ssize_t size = ::readlink(link, path, sizeof path - 1);
    // readlink() doesn't terminate the path, hence the byte kept free above. If it fails, the path
    // is empty.
    path[size < 0 ? 0 : size] = 0;
    return SandboxManager::instance().mayStart(function, path, caller, link);
}

int startFile(int file, char* const* arguments, char* const* environment)
{
    if (mayStartFile(Fexecve, file, __builtin_return_address(0)))
        return ::fexecve(file, arguments, environment);
    errno = EACCES;
    return -1;
}

int startAt(int folder, const char* path, char* const* arguments, char* const* environment, int flags)
{
    const void* const caller = __builtin_return_address(0);
    char inFolder[PATH_MAX];
    // Makes a path that is relative to an open folder absolute: bin/tool in folder 5 becomes
    // /proc/self/fd/5/bin/tool. Thus the check and execveat() get the same path, and the latter
    // ignores the folder.
    if (path && *path && *path != '/' && folder != AT_FDCWD) {
        const int length = std::snprintf(inFolder, sizeof inFolder, "/proc/self/fd/%d/%s", folder, path);
        // A shortened path could name another file, so it is refused.
        if (length >= int(sizeof inFolder)) {
            errno = ENAMETOOLONG;
            return -1;
        }
        path = inFolder;
    }
    // With this flag and an empty path, `folder` is the descriptor of the program itself.
    const bool isFolderItself = path && !*path && flags & AT_EMPTY_PATH;
    if (isFolderItself ? mayStartFile(Execveat, folder, caller)
                       : SandboxManager::instance().mayStart(Execveat, path, caller))
        return ::execveat(folder, path, arguments, environment, flags);
    errno = EACCES;
    return -1;
}

int runInShell(const char* command)
{
    // Asks about the shell, not about the programs in the command.
    if (SandboxManager::instance().mayStart(System, Shell, __builtin_return_address(0)))
        return ::system(command);
    errno = EACCES;
    // Without a command, system() tells whether there is a shell, and 0 means that there is none.
    return command ? NoShell : 0;
}

FILE* openShell(const char* command, const char* mode)
{
    if (SandboxManager::instance().mayStart(Popen, Shell, __builtin_return_address(0)))
        return ::popen(command, mode);
    errno = EACCES;
    return nullptr;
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
    // The compiler compares the templates that take an original with its signature. The other
    // replacements are only cast to void*, so their parameters must be kept equal by hand.
    return {
        redirection(Execv, &Start<Execv, Words>::orRefuse<::execv>),
        redirection(Execve, &Start<Execve, Words, Words>::orRefuse<::execve>),
        redirection(Execvp, &Start<Execvp, Words>::orRefuse<::execvp>),
        redirection(Execvpe, &Start<Execvpe, Words, Words>::orRefuse<::execvpe>),
        redirection(PosixSpawn, &spawnOrRefuse<PosixSpawn, ::posix_spawn>),
        redirection(PosixSpawnp, &spawnOrRefuse<PosixSpawnp, ::posix_spawnp>),
        redirection(Execl, &startWithList<Execl>),
        redirection(Execle, &startWithList<Execle>),
        redirection(Execlp, &startWithList<Execlp>),
        redirection(Fexecve, &startFile),
        redirection(System, &runInShell),
        redirection(Popen, &openShell),
        redirection(Execveat, &startAt),
    };
}
