#pragma once

#include "platform/Export.h"

#include <QString>

#include <functional>
#include <memory>

class IKProcessLockInstance;
class QIODevice;

// Files that readers find whole, the old one or the new one, whatever happens while they are written: caches,
// downloaded configurations, users' data.
namespace platform {

// Replaces the file by one of these bytes, or leaves it as it was and says why; the system's reason is in
// errno too. Makes folders that are missing; a file keeps its permissions and, where it is linked from
// elsewhere, its place.
CORVANE_EXPORT bool writeWholeFile(const QString& path, const QByteArray& bytes, QString* error = nullptr);

// The same for content that is made while it is written. The function answers whether it was all there; what
// the disk had no room for is noticed without it.
using FileContent = std::function<bool(QIODevice& file)>;
CORVANE_EXPORT bool writeWholeFile(const QString& path, const FileContent& write, QString* error = nullptr);

// The same for what nobody else may read, such as keys and who is signed in.
CORVANE_EXPORT bool writePrivateFile(const QString& path, const QByteArray& bytes, QString* error = nullptr);

// Keeps a file and what is known of it elsewhere, such as its digest in the settings, together: held by
// whoever writes both and by whoever reads both, in all processes of the user. Writing and reading the file
// alone needs no lock.
class CORVANE_EXPORT WholeFileLock
{
public:
    // Waits so long for others; without end when the time is negative.
    explicit WholeFileLock(const QString& path, int milliseconds = 5000);
    ~WholeFileLock();
    Q_DISABLE_COPY(WholeFileLock)

    bool isHeld() const { return m_isHeld; }

private:
    const std::unique_ptr<IKProcessLockInstance> m_lock;
    const bool m_isHeld;
};

} // namespace platform
