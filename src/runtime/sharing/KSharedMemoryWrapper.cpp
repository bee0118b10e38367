#include "runtime/sharing/KSharedMemoryWrapper.h"

#include "platform/SharedMemory.h"

#include <QtEndian>

#include <cerrno>
#include <limits>
#include <mutex>
#include <vector>

#include <sys/mman.h>
#include <unistd.h>

using platform::SharedMemory;

namespace {

// Keeps memory until the process ends, so that other processes can open it by its name. For memory to which
// its creator has also attached.
void keepUntilExit(std::unique_ptr<SharedMemory> memory)
{
    static std::mutex mutex;
    static std::vector<std::unique_ptr<SharedMemory>> kept;
    std::lock_guard lock(mutex);
    kept.push_back(std::move(memory));
}

} // namespace

struct KSharedMemoryWrapper::Private
{
    int headerSize;
    int accessMode = ReadOnly;
    QString name;
    int position = 0;
    bool backedByFile = false;
    int totalSize = 0; // including the header; 0 if it is unknown
    int lastError = 0;
    std::unique_ptr<SharedMemory> memory;
    void* view = nullptr;
    size_t viewSize = 0;

    SharedMemory::Storage storage() const
    {
        return backedByFile ? SharedMemory::Storage::Disk : SharedMemory::Storage::Memory;
    }

    int realSize() const
    {
        return memory ? int(qMin<qint64>(memory->size(), std::numeric_limits<int>::max())) : 0;
    }

    // Returns the length that another process has written into the header, or -1 if it is invalid.
    qint64 headerValue() const
    {
        uchar bytes[8] = {};
        if (headerSize <= 0 || headerSize > int(sizeof bytes) ||
            ::pread(memory->descriptor(), bytes, size_t(headerSize), 0) != headerSize)
            return -1;
        switch (headerSize) {
        case 8:
        case 4:
            return qFromLittleEndian<qint32>(bytes);
        case 2:
            return qFromLittleEndian<qint16>(bytes);
        case 1:
            return bytes[0];
        default:
            return -1;
        }
    }
};

IKSharedMemoryWrapper::~IKSharedMemoryWrapper() = default;

KSharedMemoryWrapper::KSharedMemoryWrapper(int headerSize)
    : d(std::make_unique<Private>())
{
    d->headerSize = headerSize;
    d->position = headerSize;
}

KSharedMemoryWrapper::~KSharedMemoryWrapper()
{
    KSharedMemoryWrapper::detach();
}

void KSharedMemoryWrapper::setKey(const QString& name)
{
    d->name = name;
}

QString KSharedMemoryWrapper::key() const
{
    return d->name;
}

void KSharedMemoryWrapper::setNativeKey(const QString& name)
{
    d->name = name;
}

QString KSharedMemoryWrapper::nativeKey() const
{
    return d->name;
}

int KSharedMemoryWrapper::failed()
{
    d->lastError = errno;
    return 0;
}

bool KSharedMemoryWrapper::create(int size, int accessMode)
{
    d->accessMode = accessMode;
    if (d->name.isEmpty())
        return false;
    unmapFullView();
    d->memory = SharedMemory::create(d->name, d->storage(), size);
    if (!d->memory)
        return failed();
    // The memory may have existed before and be smaller.
    d->totalSize = qMin(size, d->realSize());
    return true;
}

int KSharedMemoryWrapper::size() const
{
    return d->totalSize;
}

bool KSharedMemoryWrapper::attach(int accessMode)
{
    d->accessMode = accessMode;
    if (d->name.isEmpty())
        return false;
    auto memory = SharedMemory::open(d->name, d->storage());
    if (!memory)
        return failed();
    unmapFullView();
    if (d->memory)
        keepUntilExit(std::move(d->memory));
    d->memory = std::move(memory);
    d->totalSize = 0;

    const int length = dataSize();
    if (length >= 0) {
        d->totalSize = length + d->headerSize;
        return true;
    }
    if (d->headerSize == 0)
        return true;
    closeHandle();
    return false;
}

bool KSharedMemoryWrapper::isAttached() const
{
    return d->memory != nullptr;
}

bool KSharedMemoryWrapper::detach()
{
    unmapFullView();
    closeHandle();
    return true;
}

std::unique_ptr<SharedMemory> KSharedMemoryWrapper::takeHandle()
{
    unmapFullView();
    return std::move(d->memory);
}

void KSharedMemoryWrapper::unmapFullView()
{
    if (d->view)
        ::munmap(d->view, d->viewSize);
    d->view = nullptr;
}

void KSharedMemoryWrapper::closeHandle()
{
    d->memory.reset();
}

const void* KSharedMemoryWrapper::fullView()
{
    if (d->view || !d->memory)
        return d->view;
    const size_t size = size_t(d->realSize());
    const int protection = d->accessMode == ReadOnly ? PROT_READ : PROT_READ | PROT_WRITE;
    void* view = ::mmap(nullptr, size, protection, MAP_SHARED, d->memory->descriptor(), 0);
    if (view == MAP_FAILED) {
        failed();
        return nullptr;
    }
    d->view = view;
    d->viewSize = size;
    return view;
}

void* KSharedMemoryWrapper::data()
{
    return d->accessMode == ReadOnly ? nullptr : const_cast<void*>(fullView());
}

const void* KSharedMemoryWrapper::constData()
{
    return fullView();
}

int KSharedMemoryWrapper::error() const
{
    return 0;
}

QString KSharedMemoryWrapper::errorString() const
{
    return {};
}

int KSharedMemoryWrapper::lastError() const
{
    return d->lastError;
}

int KSharedMemoryWrapper::headerSize() const
{
    return d->headerSize;
}

int KSharedMemoryWrapper::dataSize() const
{
    if (!d->memory)
        return -1;
    if (d->totalSize > 0)
        return d->totalSize - d->headerSize;
    const qint64 length = d->headerValue();
    // The header can be wrong, so the result is limited to the size of the memory.
    return length < 0 ? -1 : int(qMin<qint64>(length, d->realSize() - d->headerSize));
}

bool KSharedMemoryWrapper::setDataSize(int size)
{
    uchar bytes[8] = {};
    if (!d->memory || d->accessMode == ReadOnly || d->headerSize <= 0 || d->headerSize > int(sizeof bytes) ||
        size < 0 || qint64(size) + d->headerSize > d->realSize())
        return false;
    qToLittleEndian<qint64>(size, bytes);
    if (::pwrite(d->memory->descriptor(), bytes, size_t(d->headerSize), 0) != d->headerSize)
        return failed();
    d->totalSize = d->headerSize + size;
    return true;
}

SharedMemory* KSharedMemoryWrapper::memory() const
{
    return d->memory.get();
}

int KSharedMemoryWrapper::available(int length, int offset) const
{
    const int end = d->totalSize > 0 ? qMin(d->totalSize, d->realSize()) : d->realSize();
    return offset < 0 || offset >= end ? 0 : qBound(0, length, end - offset);
}

int KSharedMemoryWrapper::read(void* buffer, int length, int offset)
{
    const int from = offset == -1 ? d->position : offset;
    const int count = available(length, from);
    if (!buffer || count == 0)
        return 0;
    const ssize_t done = ::pread(d->memory->descriptor(), buffer, size_t(count), from);
    if (done < 0)
        return failed();
    if (from >= d->headerSize)
        d->position = from + int(done);
    return int(done);
}

QByteArray KSharedMemoryWrapper::read(int length, int offset)
{
    // Allocates only what is available, because length can be any number.
    QByteArray bytes(available(length, offset == -1 ? d->position : offset), Qt::Uninitialized);
    bytes.truncate(read(bytes.data(), bytes.size(), offset));
    return bytes;
}

template<typename Write>
int KSharedMemoryWrapper::writeWith(Write write, int length, int offset)
{
    const int from = offset == -1 ? d->position : offset;
    const int count = available(length, from);
    if (count == 0 || d->accessMode == ReadOnly)
        return 0;
    const qint64 done = write(size_t(count), from);
    if (done < 0)
        return failed();
    if (from >= d->headerSize)
        d->position = from + int(done);
    return int(done);
}

int KSharedMemoryWrapper::write(const void* data, int length, int offset)
{
    const auto write = [&](size_t count, int from) {
        return ::pwrite(d->memory->descriptor(), data, count, from);
    };
    return data ? writeWith(write, length, offset) : 0;
}

int KSharedMemoryWrapper::writeWhole(const void* data, int length, int offset)
{
    const auto write = [&](size_t count, int from) {
        return d->memory->writeWhole(data, qint64(count), from);
    };
    return data ? writeWith(write, length, offset) : 0;
}

void KSharedMemoryWrapper::setBackedByFile(bool backedByFile)
{
    d->backedByFile = backedByFile;
}
