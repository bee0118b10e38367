// A library that is loaded after the sandbox was installed.

#include <cerrno>
#include <cstdlib>

#include <fcntl.h>
#include <spawn.h>
#include <sys/wait.h>
#include <unistd.h>

// Returns 0, or the system's error number.
extern "C" __attribute__((visibility("default"))) int spawnProgram(const char* path)
{
    char* const arguments[] = {const_cast<char*>(path), nullptr};
    pid_t process = 0;
    const int error = ::posix_spawn(&process, path, nullptr, nullptr, arguments, environ);
    if (!error)
        ::waitpid(process, nullptr, 0);
    return error;
}

template<typename Start>
static int inChild(Start start)
{
    const pid_t child = ::fork();
    if (child == 0) {
        start();
        ::_exit(errno);
    }
    int status = 0;
    ::waitpid(child, &status, 0);
    return WEXITSTATUS(status);
}

extern "C" __attribute__((visibility("default"))) int execInChild(const char* path)
{
    return inChild([path] {
        char* const arguments[] = {const_cast<char*>(path), nullptr};
        ::execve(path, arguments, environ);
    });
}

extern "C" __attribute__((visibility("default"))) int execWithListInChild(const char* path)
{
    return inChild([path] { ::execl(path, path, "--help", nullptr); });
}

extern "C" __attribute__((visibility("default"))) int execWithEnvironmentInChild(const char* path)
{
    return inChild([path] { ::execle(path, path, "--help", nullptr, environ); });
}

extern "C" __attribute__((visibility("default"))) int execFileInChild(const char* path)
{
    return inChild([path] {
        char* const arguments[] = {const_cast<char*>(path), nullptr};
        const int file = ::open(path, O_RDONLY | O_CLOEXEC);
        if (file >= 0)
            ::fexecve(file, arguments, environ);
    });
}

extern "C" __attribute__((visibility("default"))) int execAtFolderInChild(const char* path)
{
    return inChild([path] {
        char* const arguments[] = {const_cast<char*>(path), nullptr};
        const int root = ::open("/", O_PATH | O_CLOEXEC);
        if (root >= 0)
            ::execveat(root, path + 1, arguments, environ, 0);
    });
}

// Starts the program after it has been deleted.
extern "C" __attribute__((visibility("default"))) int execDeletedFileInChild(const char* path)
{
    return inChild([path] {
        char* const arguments[] = {const_cast<char*>(path), nullptr};
        const int file = ::open(path, O_RDONLY | O_CLOEXEC);
        if (file >= 0 && ::unlink(path) == 0)
            ::fexecve(file, arguments, environ);
    });
}

// Starts the program by a path that means nothing in another process.
extern "C" __attribute__((visibility("default"))) int execOwnPathInChild(const char* path)
{
    return inChild([path] {
        char* const arguments[] = {const_cast<char*>(path), nullptr};
        const int file = ::open(path, O_RDONLY);
        if (file >= 0 && ::dup2(file, 1000) == 1000)
            ::execve("/proc/self/fd/1000", arguments, environ);
    });
}

extern "C" __attribute__((visibility("default"))) int runInShell()
{
    errno = 0;
    return ::system("exit 0") == 0 ? 0 : errno;
}
