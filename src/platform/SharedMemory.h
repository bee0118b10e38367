#pragma once

#include "platform/FileDescriptor.h"

#include <QString>

#include <memory>

namespace platform {

// Memory by name that the user's processes share. It is gone when nobody holds it any more, however the last
// holder ended.
class SharedMemory
{
public:
    enum class Storage { Memory, Disk };

    // Null when it can't be had; errno says why. Memory that exists already is opened as it is, whatever the
    // size. A name with a separator is refused.
    static std::unique_ptr<SharedMemory> create(const QString& name, Storage storage, qint64 size);
    // Null with errno EEXIST when somebody holds memory of that name.
    static std::unique_ptr<SharedMemory> createNew(const QString& name, Storage storage, qint64 size);
    // Null when nobody holds memory of that name.
    static std::unique_ptr<SharedMemory> open(const QString& name, Storage storage);
    ~SharedMemory();

    int descriptor() const { return m_file; }
    qint64 size() const;
    // The whole memory, for reading and writing; null when it can't be had.
    char* view();

    // Writes all or nothing, also when this process is killed meanwhile: completeWrite() sees to what is left
    // then. Whoever calls either keeps other writers out. Returns the count of bytes, -1 with errno on
    // failure.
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
