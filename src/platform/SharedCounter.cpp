#include "platform/SharedCounter.h"

#include "platform/FileDescriptor.h"
#include "platform/RuntimeFolder.h"

#include <QFile>

#include <fcntl.h>
#include <sys/mman.h>

namespace platform {

SharedCounter::SharedCounter(const QString& name)
{
    static_assert(std::atomic<quint64>::is_always_lock_free);
    const QString folder = runtimeFolder();
    if (folder.isEmpty())
        return;
    // The file is never removed. Otherwise, processes that have opened it and those that open a new one would
    // be separated.
    const QByteArray path = QFile::encodeName(folder + '/' + fileNameFor(name));
    const FileDescriptor file(::open(path.constData(), O_RDWR | O_CREAT | O_CLOEXEC | O_NOFOLLOW, 0600));
    // Reserves the space now. Otherwise, if the memory is full, the first access would end the process.
    if (file < 0 || ::posix_fallocate(file, 0, sizeof *m_number) != 0)
        return;
    void* const memory = ::mmap(nullptr, sizeof *m_number, PROT_READ | PROT_WRITE, MAP_SHARED, file, 0);
    if (memory != MAP_FAILED)
        m_number = static_cast<std::atomic<quint64>*>(memory);
}

void SharedCounter::increase()
{
    if (m_number)
        m_number->fetch_add(1, std::memory_order_release);
}

} // namespace platform
