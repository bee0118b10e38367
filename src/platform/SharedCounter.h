#pragma once

#include <QString>

#include <atomic>

namespace platform {

// A number that all processes of the user share by its name, to notify each other of changes. Reading it
// takes no system call. If the memory for it isn't available, it stays 0. Exists until the process ends.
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
