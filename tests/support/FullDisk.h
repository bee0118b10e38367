#pragma once

#include <csignal>
#include <sys/resource.h>

namespace support {

// Until this object is deleted, this process can't write files beyond a size, as if the disk was full.
class FullDisk
{
public:
    explicit FullDisk(rlim_t largestFile)
        : m_handler(std::signal(SIGXFSZ, SIG_IGN))
    {
        ::getrlimit(RLIMIT_FSIZE, &m_limit);
        const rlimit little{largestFile, m_limit.rlim_max};
        ::setrlimit(RLIMIT_FSIZE, &little);
    }
    ~FullDisk()
    {
        ::setrlimit(RLIMIT_FSIZE, &m_limit);
        std::signal(SIGXFSZ, m_handler);
    }
    FullDisk(const FullDisk&) = delete;
    FullDisk& operator=(const FullDisk&) = delete;

private:
    sighandler_t m_handler;
    rlimit m_limit;
};

} // namespace support
