#include "runtime/patching/BsPatch.h"

#include "platform/LibraryFunction.h"
#include "platform/WholeFile.h"
#include "runtime/patching/PatchBytes.h"

#include <QtEndian>

#include <algorithm>
#include <bzlib.h>
#include <cstdlib>
#include <cstring>
#include <new>

namespace patching {

namespace {

// The library is loaded when the first patch is applied.
namespace bzip2 {

#define CORVANE_BZIP2(name)                                                                                  \
    LibraryFunction<decltype(::BZ2_bz##name)> name("libbz2.so.1.0", "BZ2_bz" #name);
CORVANE_BZIP2(Decompress)
CORVANE_BZIP2(DecompressEnd)
CORVANE_BZIP2(DecompressInit)
#undef CORVANE_BZIP2

} // namespace bzip2

constexpr char Magic[] = "BSDIFF40";
constexpr int HeaderSize = 32;
constexpr int BlockSize = 32 * 1024;

// Reads one of the three compressed streams of a patch.
class Stream
{
public:
    Stream(const Bytes& source, qint64 position)
        : m_source(source)
        , m_position(position)
        , m_status(bzip2::DecompressInit(&m_bzip, 0, 0))
    {}
    ~Stream() { bzip2::DecompressEnd(&m_bzip); }
    Stream(const Stream&) = delete;
    Stream& operator=(const Stream&) = delete;

    bool read(char* out, qint64 count)
    {
        m_bzip.next_out = out;
        m_bzip.avail_out = unsigned(count);
        while (m_bzip.avail_out > 0) {
            if (m_status != BZ_OK || !fill())
                return false;
            m_status = bzip2::Decompress(&m_bzip);
            // If there is neither input nor output left, the stream is incomplete.
            if (m_status == BZ_OK && m_bzip.avail_out > 0 && m_bzip.avail_in == 0 &&
                m_position == m_source.size())
                return false;
        }
        return true;
    }
    // Returns the reason why reading has failed.
    int code() const { return m_status == BZ_MEM_ERROR ? BsPatchNoMemory : BsPatchDamaged; }

private:
    bool fill()
    {
        if (m_bzip.avail_in > 0)
            return true;
        const qint64 count = std::min<qint64>(sizeof m_input, m_source.size() - m_position);
        if (!m_source.read(m_position, m_input, count))
            return false;
        m_position += count;
        m_bzip.next_in = m_input;
        m_bzip.avail_in = unsigned(count);
        return true;
    }

    const Bytes& m_source;
    qint64 m_position;
    bz_stream m_bzip{};
    int m_status;
    char m_input[BlockSize];
};

// Decodes a number that is stored as sign and magnitude. Only the lower half is used. A magnitude of 2 GiB or
// more becomes negative.
qint64 decodeNumber(const char* bytes)
{
    const quint32 magnitude = qFromLittleEndian<quint32>(bytes);
    return qint32(bytes[7] & 0x80 ? 0 - magnitude : magnitude);
}

void add(char* to, const char* from, qint64 count)
{
    // Adds eight bytes at a time. The highest bits are added separately, so that nothing is carried to the
    // next byte.
    constexpr quint64 upper = 0x8080808080808080;
    qint64 i = 0;
    for (; i + 8 <= count; i += 8) {
        quint64 a;
        quint64 b;
        std::memcpy(&a, to + i, 8);
        std::memcpy(&b, from + i, 8);
        a = ((a & ~upper) + (b & ~upper)) ^ ((a ^ b) & upper);
        std::memcpy(to + i, &a, 8);
    }
    for (; i < count; ++i)
        to[i] = char(to[i] + from[i]);
}

class Patch
{
public:
    explicit Patch(const Bytes& bytes)
        : m_bytes(bytes)
    {
        char header[HeaderSize];
        if (bytes.size() < HeaderSize || !bytes.read(0, header, HeaderSize) ||
            std::memcmp(header, Magic, 8) != 0)
            return;
        const qint64 controlLength = decodeNumber(header + 8);
        const qint64 differenceLength = decodeNumber(header + 16);
        m_newSize = decodeNumber(header + 24);
        m_difference = HeaderSize + controlLength;
        m_extra = m_difference + differenceLength;
        m_isSound = controlLength >= 0 && differenceLength >= 0 && m_newSize >= 0 && m_extra <= bytes.size();
    }

    bool isSound() const { return m_isSound; }
    qint64 newSize() const { return m_newSize; }

    // Passes the new data to write in pieces, each with its position. If write returns false, stops.
    template<typename Write>
    int apply(const Bytes& old, Write write) const
    {
        Stream control(m_bytes, HeaderSize);
        Stream difference(m_bytes, m_difference);
        Stream extra(m_bytes, m_extra);
        qint64 newPosition = 0;
        qint64 oldPosition = 0;
        qint64 idleSteps = 0;

        // Creates the new data up to end from a stream.
        const auto produce = [&](Stream& stream, qint64 end, bool addsOld) {
            char block[BlockSize];
            while (newPosition < end) {
                const qint64 count = std::min<qint64>(BlockSize, end - newPosition);
                if (!stream.read(block, count))
                    return stream.code();
                if (addsOld && !addOld(old, oldPosition, block, count))
                    return int(BsPatchOldUnreadable);
                if (!write(newPosition, block, count))
                    return int(BsPatchNotWritten);
                newPosition += count;
                if (addsOld)
                    oldPosition += count;
            }
            return int(BsPatchDone);
        };

        while (newPosition < m_newSize) {
            char triple[24];
            if (!control.read(triple, sizeof triple))
                return control.code();
            const qint64 differenceCount = decodeNumber(triple);
            const qint64 extraCount = decodeNumber(triple + 8);
            // Steps without output are allowed, but a patch with many of them would take hours.
            if (differenceCount < 0 || extraCount < 0 ||
                differenceCount + extraCount > m_newSize - newPosition ||
                (differenceCount + extraCount == 0 && ++idleSteps > m_newSize))
                return BsPatchDamaged;
            int code = produce(difference, newPosition + differenceCount, true);
            if (code == BsPatchDone)
                code = produce(extra, newPosition + extraCount, false);
            if (code != BsPatchDone)
                return code;
            oldPosition += decodeNumber(triple + 16);
        }
        return BsPatchDone;
    }

private:
    // If there is no old data at a position, the difference is left unchanged.
    static bool addOld(const Bytes& old, qint64 position, char* block, qint64 count)
    {
        const qint64 begin = std::max<qint64>(position, 0);
        const qint64 end = std::min(position + count, old.size());
        if (begin >= end)
            return true;
        char oldBlock[BlockSize];
        if (!old.read(begin, oldBlock, end - begin))
            return false;
        add(block + (begin - position), oldBlock, end - begin);
        return true;
    }

    const Bytes& m_bytes;
    qint64 m_difference = 0;
    qint64 m_extra = 0;
    qint64 m_newSize = 0;
    bool m_isSound = false;
};

// Calls reserve when the size of the new data is known, and writes the data there.
template<typename Reserve>
int applyInMemory(const char* patchData, qint64 patchLength, const char* oldData, qint64 oldLength,
                  Reserve reserve, qint64 largest = std::numeric_limits<qint64>::max())
{
    if (!patchData)
        return BsPatchNoPatch;
    if (!oldData || oldLength < 1)
        return BsPatchNoOldData;
    const MemoryBytes bytes(patchData, patchLength);
    const Patch patch(bytes);
    if (!patch.isSound() || patch.newSize() > largest)
        return BsPatchDamaged;
    char* const target = reserve(patch.newSize());
    if (!target)
        return BsPatchNoMemory;
    return patch.apply(MemoryBytes(oldData, oldLength),
                       [target](qint64 position, const char* data, qint64 count) {
                           std::memcpy(target + position, data, std::size_t(count));
                           return true;
                       });
}

} // namespace

int bspatchFile(const QString& patchPath, const QString& oldPath, const QString& newPath,
                const FileProgress& progress)
{
    int reported = -1;
    const auto report = [&](int percent) {
        if (progress && percent != reported)
            progress(newPath, percent);
        reported = percent;
    };
    report(0);
    const FileBytes patchBytes(patchPath);
    if (!patchBytes.isOpen())
        return BsPatchNoPatch;
    const Patch patch(patchBytes);
    if (!patch.isSound())
        return BsPatchDamaged;
    const FileBytes old(oldPath);
    if (!old.isOpen())
        return BsPatchOldUnreadable;

    int code = BsPatchNotWritten;
    const auto write = [&](QIODevice& file) {
        code = patch.apply(old, [&](qint64 position, const char* data, qint64 count) {
            report(int(position * 100 / patch.newSize()));
            return file.write(data, count) == count;
        });
        return code == BsPatchDone;
    };
    if (!platform::writeWholeFile(newPath, write))
        return code == BsPatchDone ? int(BsPatchNotWritten) : code;
    report(100);
    return BsPatchDone;
}

int bspatchBuffer(const char* patch, qint64 patchLength, const char* old, qint64 oldLength, char** newData,
                  qint64* newLength)
{
    char* made = nullptr;
    qint64 size = 0;
    const int code = applyInMemory(patch, patchLength, old, oldLength, [&](qint64 newSize) {
        size = newSize;
        return made = static_cast<char*>(std::malloc(std::size_t(std::max<qint64>(newSize, 1))));
    });
    if (code == BsPatchDone && newLength)
        *newLength = size;
    if (code == BsPatchDone && newData)
        *newData = made;
    else
        std::free(made);
    return code;
}

bool bspatchString(const QByteArray& old, const QByteArray& patch, QByteArray& newData, int* code,
                   qint64 largest)
{
    QByteArray made;
    const auto reserve = [&made](qint64 size) -> char* {
        try {
            made = QByteArray(int(size), Qt::Uninitialized);
            return made.data();
        } catch (const std::bad_alloc&) {
            return nullptr;
        }
    };
    int result = BsPatchNoOldData;
    if (!old.isEmpty())
        result = patch.isEmpty() ? int(BsPatchNoPatch)
                                 : applyInMemory(patch.constData(), patch.size(), old.constData(), old.size(),
                                                 reserve, largest);
    if (code)
        *code = result;
    if (result == BsPatchDone)
        newData = made;
    return result == BsPatchDone;
}

} // namespace patching
