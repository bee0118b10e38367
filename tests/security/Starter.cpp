// A library that is loaded after the sandbox was installed.

#include <cerrno>

#include <spawn.h>
#include <sys/wait.h>
#include <unistd.h>

// 0, or the system's error number.
extern "C" __attribute__((visibility("default"))) int spawnProgram(const char* path)
{
    char* const arguments[] = {const_cast<char*>(path), nullptr};
    pid_t process = 0;
    const int error = ::posix_spawn(&process, path, nullptr, nullptr, arguments, environ);
    if (!error)
        ::waitpid(process, nullptr, 0);
    return error;
}

extern "C" __attribute__((visibility("default"))) int execInChild(const char* path)
{
    const pid_t child = ::fork();
    if (child == 0) {
        char* const arguments[] = {const_cast<char*>(path), nullptr};
        ::execve(path, arguments, environ);
        ::_exit(errno);
    }
    int status = 0;
    ::waitpid(child, &status, 0);
    return WEXITSTATUS(status);
}
