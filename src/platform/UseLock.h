#pragma once

#include "platform/Export.h"

#include <QString>

namespace platform {

// Marks a file as in use for the user's other processes. Several objects can share a file; claim() succeeds
// only if nobody else uses it. The lock ends when the object is deleted or its process ends.
class CORVANE_TEST_EXPORT UseLock
{
public:
    UseLock() = default;
    ~UseLock();
    UseLock(const UseLock&) = delete;
    UseLock& operator=(const UseLock&) = delete;

    // Marks the file as shared and releases the object's previous lock. Doesn't wait. Returns false if
    // another object has locked the file exclusively. If the system can't lock files in this folder, returns
    // true.
    bool share(const QString& path);
    // Locks the file exclusively, for example to replace it, and releases the object's previous lock. Doesn't
    // wait. Returns false if the file is in use.
    bool claim(const QString& path);
    void release();

private:
    bool lock(const QString& path, int mode);

    int m_file = -1;
};

// Locks an open file exclusively, and waits up to the given time for other processes. If `milliseconds` is
// negative, waits without a limit.
bool lockFile(int file, int milliseconds);

} // namespace platform
