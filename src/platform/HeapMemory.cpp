#include "platform/HeapMemory.h"

#include <QByteArray>

#include <sys/mman.h>
#include <unistd.h>

namespace platform {

void growHeap(std::size_t size)
{
    // The heap returns the first block of such a size to the system, and keeps later ones.
    QByteArray(int(size), Qt::Uninitialized).clear();
    QByteArray block(int(size), Qt::Uninitialized);
    const auto pageSize = quintptr(::sysconf(_SC_PAGESIZE));
    const quintptr start = quintptr(block.data()) / pageSize * pageSize + pageSize;
    const quintptr end = quintptr(block.data() + size) / pageSize * pageSize;
    // Without success, the pages are added when they are used.
    ::madvise(reinterpret_cast<void*>(start), end - start, MADV_POPULATE_WRITE);
}

} // namespace platform
