#pragma once

#include "platform/Utf8Text.h"

#include <QByteArray>
#include <QString>

#include <functional>
#include <memory>

struct archive;
class QIODevice;

// Reads a 7z archive entry by entry, in the archive's order. The device must support random access, and must
// exist longer than the reader. Use from the thread that has created the reader.
class SevenZipReader
{
public:
    struct Entry
    {
        QString name;
        bool isFolder = false;
        qint64 size = 0;
        // The permissions of owner, group and others, as for chmod.
        int permissions = 0;
    };
    enum class Step { Entry, End, Failure };

    explicit SevenZipReader(QIODevice& device);
    ~SevenZipReader();

    // Returns whether the device contains a 7z archive. Doesn't check its entries, which next() reads.
    bool open();
    Step next();
    const Entry& entry() const { return m_entry; }

    // Passes the entry's content to `take` in pieces, until the entry ends or `take` returns false. Returns
    // true if the whole content was read and has the right checksum.
    bool read(const std::function<bool(const char* data, qint64 size)>& take);

    int errorCode() const;

private:
    static std::ptrdiff_t readBlock(archive*, void* self, const void** block);
    static std::int64_t seek(archive*, void* self, std::int64_t offset, int origin);

    const platform::Utf8Text m_utf8Names;
    QIODevice& m_device;
    QByteArray m_block;
    std::unique_ptr<archive, int (*)(archive*)> m_archive;
    Entry m_entry;
    // The target of a link, which is stored as its content.
    QByteArray m_linkTarget;
    bool m_hasUnreadContent = false;
};
