#pragma once

#include "platform/Utf8Text.h"

#include <QByteArray>
#include <QString>

#include <functional>
#include <memory>

struct archive;
class QIODevice;

// Reads a 7z archive entry by entry, in the archive's order, from a device that can seek. The device has to
// outlive it; the thread that made it uses it.
class SevenZipReader
{
public:
    struct Entry
    {
        QString name;
        bool isFolder = false;
        qint64 size = 0;
        // Read, write and execute for owner, group and others, as in chmod.
        int permissions = 0;
    };
    enum class Step { Entry, End, Failure };

    explicit SevenZipReader(QIODevice& device);
    ~SevenZipReader();

    // Whether the device holds a 7z archive; its entries are looked at by next() only.
    bool open();
    Step next();
    const Entry& entry() const { return m_entry; }

    // Hands the entry's content over piece by piece, until it ends or take returns false. True when all of it
    // came and matches the archive's checksum.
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
    // A link's target is its content.
    QByteArray m_linkTarget;
    bool m_hasUnreadContent = false;
};
