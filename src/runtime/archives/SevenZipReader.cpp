/*
 * Reads 7z archives through libarchive, one entry after another. open() comes first, then next()
 * moves to each entry until it returns End or Failure, and read() can fetch the content of the
 * current one. libarchive gets its input from the callbacks readBlock() and seek(), which work on
 * the device. They receive a pointer to this object, so the object must not move, and the device
 * must outlive it.
 */
#include "runtime/archives/SevenZipReader.h"

#include "platform/LibraryFunction.h"

#include <QIODevice>
#include <QtEndian>

#include <archive.h>
#include <archive_entry.h>

namespace {

// The library is loaded when the first archive is read.
namespace libarchive {

// Declares an object for one function, named without the prefix "archive_". Its signature comes
// from libarchive's header, and entry_perm, for example, stands for archive_entry_perm.
#define CORVANE_ARCHIVE(name)                                                                                \
    LibraryFunction<decltype(::archive_##name)> name("libarchive.so.13", "archive_" #name);
CORVANE_ARCHIVE(entry_filetype)
CORVANE_ARCHIVE(entry_pathname_utf8)
CORVANE_ARCHIVE(entry_perm)
CORVANE_ARCHIVE(entry_size)
CORVANE_ARCHIVE(entry_symlink_utf8)
CORVANE_ARCHIVE(read_data_block)
CORVANE_ARCHIVE(read_free)
CORVANE_ARCHIVE(read_new)
CORVANE_ARCHIVE(read_next_header)
CORVANE_ARCHIVE(read_open1)
CORVANE_ARCHIVE(read_set_callback_data)
CORVANE_ARCHIVE(read_set_read_callback)
CORVANE_ARCHIVE(read_set_seek_callback)
CORVANE_ARCHIVE(read_support_format_7zip)
#undef CORVANE_ARCHIVE
LibraryFunction<decltype(::archive_errno)> errorNumber("libarchive.so.13", "archive_errno");

} // namespace libarchive

constexpr int BlockSize = 128 * 1024;

// Checks the size before the archive is decoded. Otherwise, the decoder would also search programs for
// archives after their code, and would allocate the memory that a damaged size requires.
bool isWholeArchive(QIODevice& device)
{
    constexpr int startSize = 32;
    // Only peeks, so that the decoder still starts at the first byte.
    const QByteArray start = device.peek(startSize);
    if (start.size() < startSize || !start.startsWith("7z\xbc\xaf\x27\x1c"))
        return false;
    const quint64 listOffset = qFromLittleEndian<quint64>(start.constData() + 12);
    const quint64 listSize = qFromLittleEndian<quint64>(start.constData() + 20);
    const quint64 available = quint64(device.size() - startSize);
    // The offset counts from the end of the first 32 bytes. In 1000 bytes, 968 are available, so a
    // list at offset 900 may have at most 68. Adding offset and size instead could overflow with
    // damaged values.
    return listOffset <= available && listSize <= available - listOffset;
}

} // namespace

SevenZipReader::SevenZipReader(QIODevice& device)
    : m_device(device)
    , m_block(BlockSize, Qt::Uninitialized)
    , m_archive(libarchive::read_new(), libarchive::read_free)
{}

SevenZipReader::~SevenZipReader() = default;

bool SevenZipReader::open()
{
    if (!isWholeArchive(m_device))
        return false;
    archive* const reader = m_archive.get();
    // No other format is enabled, so other archives aren't recognised. The callbacks must be set
    // before read_open1(), which may already use them.
    libarchive::read_support_format_7zip(reader);
    libarchive::read_set_callback_data(reader, this);
    libarchive::read_set_read_callback(reader, readBlock);
    libarchive::read_set_seek_callback(reader, seek);
    return libarchive::read_open1(reader) == ARCHIVE_OK;
}

SevenZipReader::Step SevenZipReader::next()
{
    // If a damaged archive is incomplete, skipping its content never ends, but reading it does.
    const void* skipped = nullptr;
    std::size_t skippedSize = 0;
    la_int64_t offset = 0;
    // Runs only if the last entry's content wasn't read. Any result but ARCHIVE_OK ends it,
    // whether the content is finished or damaged.
    while (m_hasUnreadContent &&
           libarchive::read_data_block(m_archive.get(), &skipped, &skippedSize, &offset) == ARCHIVE_OK)
        continue;

    archive_entry* header = nullptr;
    const int result = libarchive::read_next_header(m_archive.get(), &header);
    if (result == ARCHIVE_EOF)
        return Step::End;
    // A warning counts as a failure here, and so does an entry whose name isn't available as
    // UTF-8.
    const char* const name = result == ARCHIVE_OK ? libarchive::entry_pathname_utf8(header) : nullptr;
    if (!name)
        return Step::Failure;

    m_entry.name = QString::fromUtf8(name);
    m_entry.isFolder = libarchive::entry_filetype(header) == AE_IFDIR;
    // Folder names have the same form with and without a final slash: "docs/" becomes "docs".
    if (m_entry.isFolder && m_entry.name.endsWith('/'))
        m_entry.name.chop(1);
    // For other entries the result is null, which clears the target of an earlier link.
    m_linkTarget = libarchive::entry_symlink_utf8(header);
    // A symbolic link is presented as a file whose content is the target's path, so a link to
    // "b.txt" has the size 5.
    m_entry.size = m_linkTarget.isEmpty() ? libarchive::entry_size(header) : m_linkTarget.size();
    // Keeps the nine permission bits and drops the others, such as set-user-ID.
    m_entry.permissions = int(libarchive::entry_perm(header)) & 0777;
    m_hasUnreadContent = true;
    return Step::Entry;
}

bool SevenZipReader::read(const std::function<bool(const char*, qint64)>& take)
{
    // Leaves m_hasUnreadContent set, so next() still passes over the content stored in the
    // archive.
    if (!m_linkTarget.isEmpty())
        return take(m_linkTarget.constData(), m_linkTarget.size());

    // Cleared before the first block, so next() doesn't try to skip the content again even if
    // reading fails.
    m_hasUnreadContent = false;
    qint64 total = 0;
    for (;;) {
        const void* data = nullptr;
        std::size_t size = 0;
        la_int64_t offset = 0;
        const int result = libarchive::read_data_block(m_archive.get(), &data, &size, &offset);
        // The end alone isn't enough: content shorter or longer than the recorded size is a
        // failure.
        if (result == ARCHIVE_EOF)
            return total == m_entry.size;
        // For the decoder, a wrong checksum is only a warning.
        if (result != ARCHIVE_OK || !take(static_cast<const char*>(data), qint64(size)))
            return false;
        total += qint64(size);
    }
}

// If open() already fails in isWholeArchive(), libarchive hasn't been asked to open anything and
// has no error to report for it.
int SevenZipReader::errorCode() const
{
    return libarchive::errorNumber(m_archive.get());
}

// libarchive uses the block after this function has returned, so the data is kept in a member. The
// results of read() fit what libarchive expects: the number of bytes, 0 at the end and a negative
// value for an error.
std::ptrdiff_t SevenZipReader::readBlock(archive*, void* self, const void** block)
{
    auto* const reader = static_cast<SevenZipReader*>(self);
    *block = reader->m_block.constData();
    return std::ptrdiff_t(reader->m_device.read(reader->m_block.data(), reader->m_block.size()));
}

std::int64_t SevenZipReader::seek(archive*, void* self, std::int64_t offset, int origin)
{
    QIODevice& device = static_cast<SevenZipReader*>(self)->m_device;
    // With SEEK_END and the offset -32, 1000 bytes give the position 968.
    const qint64 base = origin == SEEK_SET ? 0 : origin == SEEK_CUR ? device.pos() : device.size();
    qint64 position = 0;
    // Refuses sums that overflow and positions before the start or after the end. The end itself
    // is allowed.
    if (__builtin_add_overflow(base, offset, &position) || position < 0 || position > device.size() ||
        !device.seek(position))
        return ARCHIVE_FATAL;
    return position;
}
