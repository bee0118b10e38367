#pragma once

#include <QString>

#include <atomic>

namespace platform {

// A number that all processes of the user share by its name, to tell each other that something has changed:
// looking at it takes no system call. It stays 0 where such memory can't be had. Lives as long as the
// process.
class SharedCounter
{
public:
    explicit SharedCounter(const QString& name);
    SharedCounter(const SharedCounter&) = delete;
    SharedCounter& operator=(const SharedCounter&) = delete;

    quint64 value() const { return m_number ? m_number->load(std::memory_order_acquire) : 0; }
    void increase();

private:
    std::atomic<quint64>* m_number = nullptr;
};

} // namespace platform
