/*
 * Writes new content to an UnfinishedFile, which takes the old file's place only after the
 * callback has reported complete content and the data has been flushed without an error. The
 * public functions differ in who may read the result and where the content comes from; all pass
 * through replaceFile(). WholeFileLock is separate: these functions don't take it, so callers who
 * need it must hold it themselves.
 */
#include "platform/WholeFile.h"

#include "platform/UnfinishedFile.h"
#include "platform/krt/KProcessLock.h"

#include <QDir>
#include <QFile>
#include <QFileInfo>

#include <cerrno>
#include <cstring>

namespace platform {

namespace {

// Notices if the disk has accepted only part of the data, which QFile treats as a success.
class CountingFile : public QFile
{
public:
    // Flushing must come first: it passes buffered data to writeData(), which may only then notice
    // a short write.
    bool isWhole() { return flush() && error() == NoError && !m_isShort; }

protected:
    qint64 writeData(const char* data, qint64 length) override
    {
        const qint64 written = QFile::writeData(data, length);
        m_isShort |= written != length;
        return written;
    }

private:
    bool m_isShort = false;
};

QString systemError()
{
    return QString::fromLocal8Bit(std::strerror(errno));
}

bool fill(int descriptor, const FileContent& write, QString& error)
{
    // Opened from a descriptor, QFile doesn't close it, so finish() can still use it afterwards.
    CountingFile file;
    if (!file.open(descriptor, QIODevice::WriteOnly)) {
        error = file.errorString();
        return false;
    }
    const bool isComplete = write(file);
    // Checked before isComplete, because a full disk can also make the callback return false, and
    // the disk's error is the more useful message.
    if (!file.isWhole()) {
        error = file.error() == QFile::NoError ? QString::fromLocal8Bit(std::strerror(ENOSPC))
                                               : file.errorString();
        return false;
    }
    if (!isComplete)
        error = "the content isn't complete";
    return isComplete;
}

bool replaceFile(const QString& path, UnfinishedFile::Readers readers, const FileContent& write,
                 QString* error)
{
    QString reason;
    UnfinishedFile file(path, UnfinishedFile::Others::Wait, readers);
    const bool isFilled = file.isOpen() && fill(file.descriptor(), write, reason);
    const bool isReplaced = isFilled && file.finish();
    // If fill() gave no reason, opening or finishing failed, and errno still holds the cause.
    if (!isReplaced && reason.isEmpty())
        reason = systemError();
    if (error)
        *error = reason;
    return isReplaced;
}

FileContent contentOf(const QByteArray& bytes)
{
    // Holds only a reference, so the bytes must outlive the returned function.
    return [&bytes](QIODevice& file) { return file.write(bytes) == bytes.size(); };
}

} // namespace

FileContent contentOf(QIODevice& source)
{
    return [&source](QIODevice& file) {
        constexpr int BlockSize = 1 << 20;
        QByteArray block(BlockSize, Qt::Uninitialized);
        qint64 count;
        while ((count = source.read(block.data(), BlockSize)) > 0) {
            if (file.write(block.constData(), count) != count)
                return false;
        }
        // read() returns 0 at the end but -1 on an error, which must not pass for complete
        // content.
        return count == 0;
    };
}

bool writeWholeFile(const QString& path, const QByteArray& bytes, QString* error)
{
    return writeWholeFile(path, contentOf(bytes), error);
}

bool writeWholeFile(const QString& path, const FileContent& write, QString* error)
{
    return replaceFile(path, UnfinishedFile::Readers::AsBefore, write, error);
}

bool writePrivateFile(const QString& path, const QByteArray& bytes, QString* error)
{
    return replaceFile(path, UnfinishedFile::Readers::UserOnly, contentOf(bytes), error);
}

// The lock's name contains the absolute, cleaned path, so "a/../b" and "b" give the same lock.
// m_lock must stay declared before m_isHeld, whose initializer uses it.
WholeFileLock::WholeFileLock(const QString& path, int milliseconds)
    : m_lock(_XCreateKProcessLockInstance(
          ("file " + QDir::cleanPath(QFileInfo(path).absoluteFilePath())).toUtf8().constData()))
    , m_isHeld(m_lock->lock(milliseconds))
{}

// Defined here because the header only declares IKProcessLockInstance, which unique_ptr must know
// completely to delete it.
WholeFileLock::~WholeFileLock() = default;

} // namespace platform
