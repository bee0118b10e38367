#pragma once

#include <cstdint>

#include <limits.h>
#include <sys/socket.h>
#include <sys/types.h>
#include <sys/un.h>

// Sends notices about started programs to the process's broker. The sender is usually a forked child, which
// can't allocate memory or use locks, and may have closed all files. Therefore, it needs only the address of
// the broker's socket.

// A function that starts programs.
struct StartFunction
{
    const char* name;
    bool searchesPath;
};
constexpr StartFunction StartFunctions[] = {
    {"execv", false},       {"execve", false}, {"execvp", true},    {"execvpe", true}, {"posix_spawn", false},
    {"posix_spawnp", true}, {"execl", false},  {"execle", false},   {"execlp", true},  {"fexecve", false},
    {"system", false},      {"popen", false},  {"execveat", false},
};

struct StartNotice
{
    enum Kind : uint32_t { Refused, IsIntact };

    Kind kind;
    uint32_t function; // the index in StartFunctions
    uint64_t caller;   // the address of the calling code
    char path[PATH_MAX];
};

class StartNotices
{
public:
    StartNotices();

    bool isOpen() const { return m_socket >= 0; }
    // Returns a descriptor that is readable while notices are pending.
    int handle() const { return m_socket; }

    // Sends a notice. For forked children.
    void send(const StartNotice& notice) const;
    // Sends a notice and waits for the answer, at most 2 s. Without an answer, returns false.
    bool ask(const StartNotice& notice) const;

    // Receives a notice. Returns false if there is none. If the sender waits for an answer, sets `descriptor`
    // to the file to which the answer must be written. Otherwise, sets it to -1. For the broker.
    bool receive(StartNotice& notice, pid_t& sender, int& descriptor) const;
    static void answer(int descriptor, bool isYes);

private:
    bool sendWith(const StartNotice& notice, int answer) const;

    int m_socket;
    sockaddr_un m_address = {};
    socklen_t m_addressSize = sizeof m_address;
};
