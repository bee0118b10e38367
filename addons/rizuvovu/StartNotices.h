#pragma once

#include <cstdint>

#include <limits.h>
#include <sys/socket.h>
#include <sys/types.h>
#include <sys/un.h>

// How those that start programs tell the process's broker. They are forked children most of the time, which
// may neither allocate nor lock, and some have closed all that they had open: what they need is an address.

// The functions that start programs.
struct StartFunction
{
    const char* name;
    bool searchesPath;
};
constexpr StartFunction StartFunctions[] = {
    {"execv", false},       {"execve", false},      {"execvp", true},  {"execvpe", true},
    {"posix_spawn", false}, {"posix_spawnp", true}, {"execl", false},  {"execle", false},
    {"execlp", true},       {"fexecve", false},     {"system", false}, {"popen", false},
};

struct StartNotice
{
    enum Kind : uint32_t { Refused, IsIntact };

    Kind kind;
    uint32_t function; // its place in StartFunctions
    uint64_t caller;   // address of the code that wanted it
    char path[PATH_MAX];
};

class StartNotices
{
public:
    StartNotices();

    bool isOpen() const { return m_socket >= 0; }
    // Readable as long as notices wait.
    int handle() const { return m_socket; }

    // For children.
    void send(const StartNotice& notice) const;
    // Waits 2 s at most; no answer is a no.
    bool ask(const StartNotice& notice) const;

    // For the broker: false when nothing waits. Who asks has a descriptor for the answer, all others -1.
    bool receive(StartNotice& notice, pid_t& sender, int& descriptor) const;
    static void answer(int descriptor, bool isYes);

private:
    bool sendWith(const StartNotice& notice, int answer) const;

    int m_socket;
    sockaddr_un m_address = {};
    socklen_t m_addressSize = sizeof m_address;
};
