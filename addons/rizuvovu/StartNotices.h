#pragma once

#include "platform/KernelEvent.h"

#include <cstdint>

#include <limits.h>
#include <sys/types.h>

// How those that start programs tell the process's broker. They are forked children most of the time, which
// may neither allocate nor lock: what they need is opened before.

// The functions that start programs.
struct StartFunction
{
    const char* name;
    bool searchesPath;
};
constexpr StartFunction startFunctions[] = {
    {"execv", false},  {"execve", false},      {"execvp", true},
    {"execvpe", true}, {"posix_spawn", false}, {"posix_spawnp", true},
};

struct StartNotice
{
    enum Kind : uint32_t { Refused, IsIntact };

    Kind kind;
    uint32_t function; // its place in startFunctions
    pid_t process;
    uint64_t caller; // address of the code that wanted it
    char path[PATH_MAX];
};

class StartNotices
{
public:
    StartNotices();

    bool isOpen() const { return m_sockets[0] >= 0; }

    // For children. The event wakes the broker.
    void send(const StartNotice& notice, platform::KernelEvent& event) const;
    // Waits 2 s at most; no answer is a no.
    bool ask(const StartNotice& notice, platform::KernelEvent& event) const;

    // For the broker: false when nothing waits. The answer is a descriptor that takes one byte, 1 for yes, or
    // -1.
    bool receive(StartNotice& notice, int& answer) const;

private:
    bool sendWith(const StartNotice& notice, int answer, platform::KernelEvent& event) const;

    int m_sockets[2]; // for the broker, for all others
};
