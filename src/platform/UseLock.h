#pragma once

#include "platform/Export.h"

#include <QString>

namespace platform {

// Tells the user's other processes that a file is in use. Many may share it; who wants to replace the file
// claims it, which works only while nobody else uses it. The lock ends with its object or process, however
// that happens.
class CORVANE_TEST_EXPORT UseLock
{
public:
    UseLock() = default;
    ~UseLock();
    UseLock(const UseLock&) = delete;
    UseLock& operator=(const UseLock&) = delete;

    // Both give up what the object held before, and don't wait. Where no lock can be had at all, sharing
    // still succeeds.
    bool share(const QString& path);
    bool claim(const QString& path);
    void release();

private:
    bool lock(const QString& path, int mode);

    int m_file = -1;
};

} // namespace platform
