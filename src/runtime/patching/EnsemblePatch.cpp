/*
 * Builds new data from old data and a patch in one forward pass. The patch starts with a header of
 * numbers, whose checksum of the old data is compared before anything is written, and the rest is
 * divided into streams. The first three must show that nothing was transformed, and the fourth
 * holds the difference that makes the new data. Output goes piece by piece to a callback, and its
 * checksum is compared only after the last piece. Both public functions therefore hold the output
 * back until the result is EnsembleDone.
 */
#include "runtime/patching/EnsemblePatch.h"

#include "platform/WholeFile.h"
#include "runtime/patching/PatchBytes.h"

#include <zlib.h>

#include <vector>

namespace patching {

namespace {

constexpr quint32 Magic = 0x756F43;
constexpr quint32 Version = 20110216;
constexpr quint32 StreamsVersion = 20090218;
constexpr quint32 MostStreams = 10;
constexpr char DifferenceMagic[] = "GBSDIF42";
constexpr int BlockSize = 32 * 1024;

// The positions of the streams in the patch and in each difference.
enum PatchStream { TransformedElements, ElementParameters, TransformedData, WholeFile, PatchStreams };
enum DifferenceStream { CopyLengths, ExtraLengths, Seeks, Skips, Changes, Extra, DifferenceStreams };

using Write = std::function<bool(const char* data, qint64 count)>;

// Reads a part of the patch from its beginning to its end.
class Reader
{
public:
    // Keeps a reference, so the source must outlive the reader. Position and buffer belong to each
    // reader, so copies and neighbouring streams can be read in turns without disturbing each
    // other.
    Reader(const Bytes& source, qint64 begin, qint64 end)
        : m_source(source)
        , m_position(begin)
        , m_end(end)
    {}

    qint64 left() const { return m_end - m_position; }

    // Returns all of count or fails. A request beyond the end fails before anything is consumed.
    bool read(char* out, qint64 count)
    {
        if (count > left())
            return false;
        while (count > 0) {
            // The position only moves forward, so the buffer needs a refill just when its end is
            // reached. Both ends start at 0, which makes the first read fill it.
            if (m_position >= m_bufferEnd && !fill())
                return false;
            const qint64 step = std::min(count, m_bufferEnd - m_position);
            std::memcpy(out, m_buffer + (m_position - m_bufferBegin), std::size_t(step));
            m_position += step;
            out += step;
            count -= step;
        }
        return true;
    }

    // Reads a number with seven bits in each byte, beginning with the lowest. The highest bit means that more
    // bytes follow.
    bool number(quint32& value)
    {
        // For example, the bytes 0xac 0x02 give 44 + (2 << 7) = 300. Five bytes carry up to 35
        // bits, so the sum is kept in 64 bits and rejected if it exceeds 32. A fifth byte that
        // still announces another one is an error.
        quint64 result = 0;
        for (int shift = 0; shift < 35; shift += 7) {
            char byte;
            if (!read(&byte, 1))
                return false;
            result |= quint64(byte & 0x7f) << shift;
            if (!(byte & 0x80)) {
                value = quint32(result);
                return result <= 0xffffffff;
            }
        }
        return false;
    }

    // Reads a number whose lowest bit is the sign.
    bool signedNumber(qint64& value)
    {
        quint32 coded;
        if (!number(coded))
            return false;
        // The complement lets negative numbers begin at -1, so that there is just one zero: 4
        // gives 2, 5 gives ~2 = -3 and 1 gives -1.
        value = coded & 1 ? ~qint64(coded >> 1) : qint64(coded >> 1);
        return true;
    }

    // Divides the remaining data into its streams. Returns nothing unless they fill it exactly and all
    // streams from needed on are empty.
    std::vector<Reader> streams(quint32 needed)
    {
        quint32 version;
        quint32 count;
        // The count is limited before it sizes the vector, so damaged data can't cause a large
        // allocation. At least needed streams must exist, because callers index the result with
        // their enum without another check.
        if (!number(version) || version != StreamsVersion || !number(count) || count < needed ||
            count > MostStreams)
            return {};
        std::vector<quint32> lengths(count);
        qint64 total = 0;
        for (quint32& length : lengths) {
            if (!number(length))
                return {};
            total += length;
        }
        if (total != left())
            return {};
        std::vector<Reader> result;
        qint64 begin = m_position;
        for (quint32 stream = 0; stream < count; ++stream) {
            // Both callers need at least four streams, so for them an empty result can only mean
            // failure.
            if (stream >= needed && lengths[stream] > 0)
                return {};
            result.emplace_back(m_source, begin, begin + lengths[stream]);
            begin += lengths[stream];
        }
        return result;
    }

private:
    // Stops at the end of this stream, so the buffer never holds bytes of the next one. On failure
    // the old buffer limits stay.
    bool fill()
    {
        const qint64 count = std::min<qint64>(sizeof m_buffer, left());
        if (count == 0 || !m_source.read(m_position, m_buffer, count))
            return false;
        m_bufferBegin = m_position;
        m_bufferEnd = m_position + count;
        return true;
    }

    const Bytes& m_source;
    qint64 m_position;
    const qint64 m_end;
    qint64 m_bufferBegin = 0;
    qint64 m_bufferEnd = 0;
    char m_buffer[4096];
};

class Checksum
{
public:
    void add(const char* data, qint64 count)
    {
        m_value = ::crc32(m_value, reinterpret_cast<const Bytef*>(data), uInt(count));
    }
    // Undoes the final inversion of zlib's CRC-32, because the patch stores the value without it.
    // Empty data therefore has the checksum 0xffffffff, not 0.
    quint32 value() const { return ~quint32(m_value); }

private:
    uLong m_value = 0;
};

// Reads block by block, so a large file needs only one block of memory.
bool checksumOf(const Bytes& bytes, quint32& checksum)
{
    Checksum sum;
    char block[BlockSize];
    for (qint64 position = 0; position < bytes.size(); position += BlockSize) {
        const qint64 count = std::min<qint64>(BlockSize, bytes.size() - position);
        if (!bytes.read(position, block, count))
            return false;
        sum.add(block, count);
    }
    checksum = sum.value();
    return true;
}

// A difference between old and new data. Each patch has three.
class Difference
{
public:
    // Takes its own copy of the reader, so the caller's position doesn't change. Problems are kept
    // in m_code and returned by apply(): EnsembleDamaged until the header is read, then
    // EnsembleOfOtherFile until length and checksum fit, then the result of dividing the streams.
    Difference(Reader patch, const Bytes& old, quint32 oldChecksum)
        : m_old(old)
    {
        // Without the terminating zero of the literal, which the patch doesn't contain.
        char magic[sizeof DifferenceMagic - 1];
        quint32 oldLength;
        quint32 checksum;
        if (!patch.read(magic, sizeof magic) || std::memcmp(magic, DifferenceMagic, sizeof magic) != 0 ||
            !patch.number(oldLength) || !patch.number(checksum) || !patch.number(m_newLength))
            return;
        m_code = EnsembleOfOtherFile;
        if (oldLength != old.size() || checksum != oldChecksum)
            return;
        m_streams = patch.streams(DifferenceStreams);
        m_code = m_streams.empty() ? EnsembleDamaged : EnsembleDone;
    }

    quint32 newLength() const { return m_newLength; }

    // Passes the new data to write in pieces. If that fails, stops and returns the error.
    int apply(const Write& write)
    {
        if (m_code != EnsembleDone)
            return m_code;
        qint64 left = m_newLength;
        qint64 position = 0;
        // The number of copied bytes before the next changed byte.
        quint32 unchanged;
        // There is one skip more than there are changes: this first one, and another after each
        // changed byte. Even a difference without any change needs it.
        if (!m_streams[Skips].number(unchanged))
            return EnsembleDamaged;
        // Each round copies old bytes with changes, inserts extra bytes and moves the old
        // position. For example, at position 100 with 20 copied, 5 extra and a seek of -30, it
        // writes 25 bytes and continues at 90. Both lengths are checked before anything is
        // written, so the output never exceeds the announced length.
        while (m_streams[CopyLengths].left() > 0) {
            quint32 copied;
            quint32 extra;
            qint64 seek;
            if (!m_streams[CopyLengths].number(copied) || !m_streams[ExtraLengths].number(extra) ||
                !m_streams[Seeks].signedNumber(seek) || qint64(copied) + extra > left ||
                copied > m_old.size() - position)
                return EnsembleDamaged;
            int code = copy(position, copied, unchanged, write);
            if (code == EnsembleDone)
                code = insert(extra, write);
            if (code != EnsembleDone)
                return code;
            left -= qint64(copied) + extra;
            position += copied + seek;
            // The position may equal the size, since a later round can copy nothing and only
            // insert. Beyond these limits, the check of the copied length above would no longer
            // hold.
            if (position < 0 || position > m_old.size())
                return EnsembleDamaged;
        }
        // Data left over in any stream means damage, even if the new length is right.
        const bool isUsedUp = std::all_of(m_streams.begin(), m_streams.end(),
                                          [](const Reader& stream) { return stream.left() == 0; });
        return left == 0 && isUsedUp ? EnsembleDone : EnsembleDamaged;
    }

private:
    // The distance to the next change is passed by reference, because it carries on across blocks
    // and across calls.
    int copy(qint64 position, qint64 count, quint32& unchanged, const Write& write)
    {
        char block[BlockSize];
        while (count > 0) {
            const qint64 step = std::min<qint64>(BlockSize, count);
            if (!m_old.read(position, block, step))
                return EnsembleNotRead;
            qint64 at = 0;
            // With a step of 10 and skips 3, 4 and 5, this changes bytes 3 and 8 and stops at 9.
            // One byte remains, so 4 of the last skip are carried into the next block. If the
            // distance just equals the rest, the change falls on the first byte of the next block.
            for (; step - at > unchanged; ++at) {
                at += unchanged;
                char change;
                if (!m_streams[Changes].read(&change, 1) || !m_streams[Skips].number(unchanged))
                    return EnsembleDamaged;
                // The sum wraps within a byte: 250 with a change of 10 becomes 4.
                block[at] = char(block[at] + change);
            }
            unchanged -= quint32(step - at);
            if (!write(block, step))
                return EnsembleNotWritten;
            position += step;
            count -= step;
        }
        return EnsembleDone;
    }

    int insert(qint64 count, const Write& write)
    {
        char block[BlockSize];
        while (count > 0) {
            const qint64 step = std::min<qint64>(BlockSize, count);
            if (!m_streams[Extra].read(block, step))
                return EnsembleDamaged;
            if (!write(block, step))
                return EnsembleNotWritten;
            count -= step;
        }
        return EnsembleDone;
    }

    const Bytes& m_old;
    std::vector<Reader> m_streams;
    quint32 m_newLength = 0;
    int m_code = EnsembleDamaged;
};

// Returns a set of ten empty streams.
QByteArray emptyStreams()
{
    // The zeros are added with an explicit length, because a literal would end at the first of
    // them.
    return QByteArray("\xea\x9a\xca\x09\x0a") + QByteArray(MostStreams, '\0');
}

// If nothing was transformed, the patch turns the empty set into itself.
int checkUnchanged(const Reader& patch)
{
    const QByteArray empty = emptyStreams();
    const MemoryBytes old(empty.constData(), empty.size());
    quint32 checksum;
    checksumOf(old, checksum);
    Difference difference(patch, old, checksum);
    // Checked before applying, which also limits the collected data to these few bytes.
    if (difference.newLength() != quint32(empty.size()))
        return EnsembleWrongHeader;
    QByteArray made;
    const int code = difference.apply([&made](const char* data, qint64 count) {
        made.append(data, int(count));
        return true;
    });
    return code == EnsembleDone && made != empty ? int(EnsembleWrongHeader) : code;
}

int apply(const Bytes& patch, const Bytes& old, const Write& write)
{
    Reader reader(patch, 0, patch.size());
    quint32 magic;
    quint32 version;
    quint32 oldChecksum;
    quint32 newChecksum;
    // Only read to get past it. Nothing here depends on its value.
    quint32 sizeHint;
    if (!reader.number(magic) || magic != Magic)
        return EnsembleWrongMagic;
    if (!reader.number(version) || version != Version)
        return EnsembleWrongVersion;
    if (!reader.number(oldChecksum) || !reader.number(newChecksum) || !reader.number(sizeHint))
        return EnsembleWrongHeader;
    quint32 checksum;
    // Reads the whole old data once before any output. The difference later gets this checksum and
    // needn't compute it again.
    if (!checksumOf(old, checksum))
        return EnsembleNotRead;
    if (checksum != oldChecksum)
        return EnsembleWrongChecksum;

    std::vector<Reader> streams = reader.streams(PatchStreams);
    quint32 elementCount;
    // The first stream may contain nothing but the number 0, as transformed elements can't be
    // processed here.
    if (streams.empty() || !streams[TransformedElements].number(elementCount) || elementCount != 0 ||
        streams[TransformedElements].left() > 0)
        return EnsembleWrongHeader;
    for (const PatchStream unchanged : {ElementParameters, TransformedData}) {
        if (const int code = checkUnchanged(streams[unchanged]); code != EnsembleDone)
            return code;
    }
    Checksum made;
    // The pieces reach write before the checksum can be compared, so a caller must discard them
    // unless the result is EnsembleDone.
    const int code =
        Difference(streams[WholeFile], old, oldChecksum).apply([&](const char* data, qint64 count) {
            made.add(data, count);
            return write(data, count);
        });
    return code == EnsembleDone && made.value() != newChecksum ? int(EnsembleWrongChecksum) : code;
}

} // namespace

int ensemblePatchFile(const QString& patchPath, const QString& oldPath, const QString& newPath,
                      const FileProgress& progress)
{
    const FileBytes patch(patchPath);
    if (!patch.isOpen())
        return EnsembleNotOpened;
    const FileBytes old(oldPath);
    if (!old.isOpen())
        return EnsembleNotOpened;
    // This is the result if writing fails before the patch is applied.
    int code = EnsembleNotWritten;
    const auto write = [&](QIODevice& file) {
        code = apply(patch, old,
                     [&file](const char* data, qint64 count) { return file.write(data, count) == count; });
        return code == EnsembleDone;
    };
    // If the patch was applied but the file still couldn't be completed, the error is one of
    // writing. Otherwise the patcher's own code says more.
    if (!platform::writeWholeFile(newPath, write))
        return code == EnsembleDone ? int(EnsembleNotWritten) : code;
    if (progress)
        progress(newPath, 100);
    return EnsembleDone;
}

int ensemblePatchBytes(const QByteArray& patch, const QByteArray& old, QByteArray& newData)
{
    QByteArray made;
    const int code = apply(MemoryBytes(patch.constData(), patch.size()),
                           MemoryBytes(old.constData(), old.size()), [&made](const char* data, qint64 count) {
                               // Keeps the size within the array's int range, before count is
                               // converted. Larger results end with EnsembleNotWritten.
                               if (made.size() + count > std::numeric_limits<int>::max() / 2)
                                   return false;
                               made.append(data, int(count));
                               return true;
                           });
    // The result is assigned only after the old data was read for the last time, so old and
    // newData may be the same array.
    if (code == EnsembleDone)
        newData = made;
    return code;
}

} // namespace patching
