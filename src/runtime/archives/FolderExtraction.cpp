/*
 * Goes through an archive's entries in their order and writes those below the inner folder to the
 * destination. For each, extractEntry() finds the path, subtracts the needed room, creates the
 * folders, and has the file written, verified and given its permissions. writeFile() leaves its
 * checksum in m_checksum for verifyFile(), so the two must follow each other for the same file.
 * The first failure stores its code and text through fail() and ends the run.
 */
#include "runtime/archives/FolderExtraction.h"

#include "platform/PathInside.h"
#include "platform/UserFolder.h"

#include <QDir>
#include <QFile>
#include <QFileInfo>
#include <QRandomGenerator>

#include <cerrno>
#include <filesystem>
#include <zlib.h>

namespace {

// A small archive with more content than this was made to fill the disk.
constexpr qint64 SmallTotal = 256 << 20;
constexpr qint64 LargestRatio = 200;
// The room that the smallest file or folder takes on the disk.
constexpr qint64 SmallestSize = 4096;

// Continues a CRC-32 with more data, so a file can be added block by block, starting with 0.
quint32 addToChecksum(quint32 checksum, const char* data, qint64 size)
{
    return quint32(crc32_z(checksum, reinterpret_cast<const Bytef*>(data), std::size_t(size)));
}

// Returns the recorded permissions, limited to what the user's new files allow to others. Whoever may read
// the file may also run it.
QFile::Permissions withinReach(int recorded, QFile::Permissions ofNewFile)
{
    static const struct
    {
        int recorded;
        QFile::Permission granted;
        QFile::Permission allowedBy;
    } table[] = {
        {0400, QFile::ReadOwner, QFile::ReadOwner},   {0200, QFile::WriteOwner, QFile::WriteOwner},
        {0100, QFile::ExeOwner, QFile::ReadOwner},    {0040, QFile::ReadGroup, QFile::ReadGroup},
        {0020, QFile::WriteGroup, QFile::WriteGroup}, {0010, QFile::ExeGroup, QFile::ReadGroup},
        {0004, QFile::ReadOther, QFile::ReadOther},   {0002, QFile::WriteOther, QFile::WriteOther},
        {0001, QFile::ExeOther, QFile::ReadOther},
    };
    QFile::Permissions result;
    // If new files get 0644, a recorded 0777 becomes 0755. If they get 0600, it becomes 0700.
    for (const auto& row : table) {
        if (recorded & row.recorded && ofNewFile & row.allowedBy)
            result |= row.granted;
    }
    return result;
}

} // namespace

FolderExtraction::FolderExtraction(const QString& archivePath, const QString& destination,
                                   const QString& innerFolder, bool verify)
    : m_archivePath(archivePath)
    , m_destination(destination)
    , m_verify(verify)
    , m_filter(innerFolder.mid(1))
{
    // "/docs" becomes "docs/", and the slash keeps "docs2/a" out. "/" becomes an empty filter,
    // which every name matches.
    if (!m_filter.isEmpty() && !m_filter.endsWith('/'))
        m_filter += '/';
}

bool FolderExtraction::run(QStringList* files)
{
    if (!platform::makeUserFolder(m_destination))
        return fail(K7zCreateFolderError, {m_destination});

    QFile file(m_archivePath);
    if (!file.open(QIODevice::ReadOnly))
        return fail(K7zOpenArchiveError, {m_archivePath, QString::number(errno)});
    // An archive of 10 MiB may fill 2000 MiB. Below about 1.3 MiB, the fixed 256 MiB applies.
    m_room = qMax(SmallTotal, file.size() * LargestRatio);
    SevenZipReader reader(file);
    if (!reader.open())
        return fail(K7zReadArchiveError, {m_archivePath, QString::number(reader.errorCode())});

    for (bool isFirst = true;; isFirst = false) {
        const SevenZipReader::Step step = reader.next();
        if (step == SevenZipReader::Step::End)
            return true;
        // The first step reads the list of entries.
        if (step == SevenZipReader::Step::Failure)
            return fail(isFirst ? K7zReadArchiveError : K7zDecodeError,
                        {isFirst ? m_archivePath : reader.entry().name, QString::number(reader.errorCode())});
        // The content of a skipped entry needn't be read here, because next() passes over it. The
        // entry "docs" itself doesn't match the filter "docs/" and is skipped too.
        if (!reader.entry().name.startsWith(m_filter))
            continue;
        const QString relativePath = reader.entry().name.mid(m_filter.size());
        if (!extractEntry(reader, relativePath))
            return false;
        // Added only after the file is complete, so after a failure the list still names just the
        // finished files.
        if (files && !reader.entry().isFolder)
            files->append(QDir::cleanPath(relativePath));
    }
}

bool FolderExtraction::extractEntry(SevenZipReader& reader, const QString& relativePath)
{
    const SevenZipReader::Entry& entry = reader.entry();
    // An archive can contain an entry for the folder itself.
    if (entry.isFolder && QDir::cleanPath(relativePath) == ".")
        return true;
    const QString path = platform::pathInside(m_destination, relativePath);
    if (path.isEmpty())
        return fail(K7zOutsideError, {entry.name});

    // For a file, only the folders above it are created here; the file itself is left to
    // writeFile().
    const QString folder = entry.isFolder ? path : QFileInfo(path).path();
    // A name of one entry can contain thousands of folders.
    for (QString missing = folder; !QFileInfo::exists(missing); missing = QFileInfo(missing).path())
        m_room -= SmallestSize;
    // A file of 10 bytes in two new folders takes 3 * 4096 = 12288 bytes from the room.
    if (!entry.isFolder)
        m_room -= qMax(entry.size, SmallestSize);
    // Tested before anything is created for the entry. The room is shared by the whole run, and
    // replacing an old file gives nothing back.
    if (m_room < 0)
        return fail(K7zTooLargeError, {entry.name, QString::number(entry.size)});
    if (!platform::makeUserFolder(folder))
        return fail(K7zCreateFolderError, {entry.name});
    if (entry.isFolder)
        return true;

    if (!writeFile(reader, path))
        return false;
    // Archives contain no checksums for empty files.
    if (m_verify && entry.size > 0 && !verifyFile(entry, path))
        return false;
    // The file was just created by writeFile(), so its permissions show what the user's new files
    // allow. The recorded ones are set last, because they may deny the reading that verifyFile()
    // needs.
    const QFile::Permissions fresh = QFile::permissions(path);
    QFile::setPermissions(path, withinReach(entry.permissions, fresh));
    return true;
}

// Writes the content to a new file that then replaces the old one. If the entry is damaged, the old file is
// kept. Processes that have mapped the old file keep it.
bool FolderExtraction::writeFile(SevenZipReader& reader, const QString& path)
{
    const SevenZipReader::Entry& entry = reader.entry();
    // The temporary file is in the target's folder, so that renaming stays within one file system
    // and replaces the old file in one step. With NewOnly, opening fails if the random name is
    // already taken.
    QFile file(
        QStringLiteral("%1/.%2.part")
            .arg(QFileInfo(path).path(), QString::number(QRandomGenerator::system()->generate64(), 36)));
    if (!file.open(QIODevice::WriteOnly | QIODevice::NewOnly | QIODevice::Unbuffered))
        return fail(K7zOpenFileError, {entry.name, QString::number(file.error())});

    m_checksum = 0;
    qint64 written = 0;
    bool isWritten = true;
    // The checksum covers the decoded data, not what reached the disk, which is what verifyFile()
    // compares. A short write returns false and so stops the decoder.
    const bool isDecoded = reader.read([&](const char* data, qint64 size) {
        m_checksum = addToChecksum(m_checksum, data, size);
        const qint64 count = file.write(data, size);
        written += qMax<qint64>(count, 0);
        isWritten = count == size;
        return isWritten;
    });
    file.close();

    std::error_code renameError;
    if (isDecoded)
        std::filesystem::rename(QFile::encodeName(file.fileName()).toStdString(),
                                QFile::encodeName(path).toStdString(), renameError);
    if (isDecoded && !renameError)
        return true;

    file.remove();
    // Tested before isDecoded, because a failed write also makes read() return false. Otherwise, a
    // full disk would be reported as a damaged archive.
    if (!isWritten)
        return fail(K7zWriteFileError, {entry.name, QString::number(written), QString::number(entry.size)});
    if (!isDecoded)
        return fail(K7zDecodeError, {entry.name, QString::number(reader.errorCode())});
    // Only a failed renaming is left here.
    return fail(K7zOpenFileError, {entry.name, QString::number(renameError.value())});
}

bool FolderExtraction::verifyFile(const SevenZipReader::Entry& entry, const QString& path)
{
    QFile file(path);
    if (!file.open(QIODevice::ReadOnly | QIODevice::Unbuffered))
        return fail(K7zReopenFileError, {entry.name, QString::number(file.error())});
    // Compared before the content is read, so that a wrong length is reported with both sizes.
    if (file.size() != entry.size)
        return fail(K7zFileSizeError,
                    {entry.name, QString::number(file.size()), QString::number(entry.size)});

    QByteArray block(128 * 1024, Qt::Uninitialized);
    quint32 checksum = 0;
    // A read error ends the loop just as the end of the file does, and is left to the comparison
    // of the checksums.
    for (qint64 size; (size = file.read(block.data(), block.size())) > 0;)
        checksum = addToChecksum(checksum, block.constData(), size);
    return checksum == m_checksum || fail(K7zChecksumError, {entry.name});
}

// Returns false so that callers can report and leave in one statement. The values are joined in
// the order given, with ";" between them.
bool FolderExtraction::fail(K7zError error, const QStringList& text)
{
    m_error = error;
    m_errorText = text.join(';');
    return false;
}
