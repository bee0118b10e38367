#pragma once

#include "platform/Export.h"
#include "platform/FileDescriptor.h"

#include <QString>

#include <memory>

namespace platform {

// Named memory that the user's processes share. It is deleted when no process uses it any more, even if the
// last one was killed.
class CORVANE_PART_EXPORT SharedMemory
{
public:
    enum class Storage { Memory, Disk };

    // Opens the memory with this name, or creates it. Existing memory keeps its size. Returns null and sets
    // errno if that fails, or if the name contains a separator.
    static std::unique_ptr<SharedMemory> create(const QString& name, Storage storage, qint64 size);
    // Creates the memory. If memory with this name is in use, returns null and sets errno to EEXIST.
    static std::unique_ptr<SharedMemory> createNew(const QString& name, Storage storage, qint64 size);
    // Opens existing memory. If no process uses memory with this name, returns null.
    static std::unique_ptr<SharedMemory> open(const QString& name, Storage storage);
    ~SharedMemory();

    int descriptor() const { return m_file; }
    qint64 size() const;
    // Returns the whole memory for reading and writing, or null if it can't be mapped.
    char* view();

    // Writes all data or nothing, even if this process is killed in between: then completeWrite() finishes
    // the write. The caller must prevent other writes meanwhile. Returns the number of bytes, or -1 and sets
    // errno.
    qint64 writeWhole(const void* data, qint64 length, qint64 offset);
    bool hasUnfinishedWrite() const;
    void completeWrite();

private:
    SharedMemory(const QString& path, FileDescriptor file);
    static std::unique_ptr<SharedMemory> make(const QString& name, Storage storage, qint64 size,
                                              bool isOpenedToo);

    QString m_path;
    FileDescriptor m_file;
    char* m_view = nullptr;
    std::size_t m_viewSize = 0;
};

} // namespace platform
