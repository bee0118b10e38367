#pragma once

#include "platform/Export.h"

#include <QString>

#include <functional>
#include <memory>

class IKProcessLockInstance;
class QIODevice;

// Files that readers always find complete, in the old or the new version, even if the program is interrupted
// while it writes: caches, downloaded configurations and users' data.
namespace platform {

// Replaces the file's content with `bytes`. If that fails, leaves the file unchanged, sets `error` and errno,
// and returns false. Creates missing folders. An existing file keeps its group and permissions; if `path` is
// a link, its target is replaced. What root creates belongs to the owner of the folder around it.
CORVANE_EXPORT bool writeWholeFile(const QString& path, const QByteArray& bytes, QString* error = nullptr);

// Writes the content of a file. Returns false if the content is incomplete. Needn't check whether the disk is
// full.
using FileContent = std::function<bool(QIODevice& file)>;
// Returns the content of an open file from its position on, for writeWholeFile(). The source must exist until
// then.
CORVANE_EXPORT FileContent contentOf(QIODevice& source);
// Replaces the file's content with the data that write writes. Otherwise like the overload with bytes.
CORVANE_EXPORT bool writeWholeFile(const QString& path, const FileContent& write, QString* error = nullptr);

// Writes a file that no other user can read, for example with keys or sessions. If root replaces a user's
// file, it stays that user's. Otherwise like writeWholeFile().
CORVANE_EXPORT bool writePrivateFile(const QString& path, const QByteArray& bytes, QString* error = nullptr);

// Locks a file together with data about it that is stored elsewhere, such as its digest in the settings.
// Create the lock to write or read both, in any process of the user. To access only the file, no lock is
// needed.
class CORVANE_EXPORT WholeFileLock
{
public:
    // Waits up to the given time for other processes. If `milliseconds` is negative, waits without a limit.
    explicit WholeFileLock(const QString& path, int milliseconds = 5000);
    ~WholeFileLock();
    Q_DISABLE_COPY(WholeFileLock)

    bool isHeld() const { return m_isHeld; }

private:
    const std::unique_ptr<IKProcessLockInstance> m_lock;
    const bool m_isHeld;
};

} // namespace platform
