#include "updates/UpdateMaker.h"

#include <QCryptographicHash>
#include <QDir>
#include <QDirIterator>
#include <QFile>
#include <QHash>
#include <QtEndian>

#include <algorithm>
#include <bzlib.h>
#include <zlib.h>

namespace updates {

namespace {

constexpr int BlockSize = 32;

QByteArray number(qint64 value)
{
    QByteArray bytes(8, '\0');
    qToLittleEndian<quint64>(quint64(qAbs(value)), bytes.data());
    if (value < 0)
        bytes[7] = char(bytes[7] | 0x80);
    return bytes;
}

QByteArray compressed(QByteArray data)
{
    // The size of a block, in units of 100 kB. Unpacking needs four times as much memory.
    const int blocks = std::min(1 + data.size() / 100'000, 9);
    unsigned size = unsigned(data.size()) + unsigned(data.size()) / 100 + 600;
    QByteArray result(int(size), Qt::Uninitialized);
    BZ2_bzBuffToBuffCompress(result.data(), &size, data.data(), unsigned(data.size()), blocks, 0, 0);
    result.truncate(int(size));
    return result;
}

// A piece of the new data that is similar to a piece of the old data.
struct Match
{
    int begin = 0;
    int end = 0;
    int oldBegin = 0;
};

class Matcher
{
public:
    Matcher(const QByteArray& oldData, const QByteArray& newData)
        : m_old(oldData)
        , m_new(newData)
    {
        for (int i = 0; i + BlockSize <= oldData.size(); i += BlockSize)
            m_places.insert(QByteArray::fromRawData(oldData.constData() + i, BlockSize), i);
    }

    // Returns the next match after position, or one at the end of the new data if there is none.
    Match next(int position) const
    {
        for (int scan = position; scan + BlockSize <= m_new.size(); ++scan) {
            const auto place = m_places.find(QByteArray::fromRawData(m_new.constData() + scan, BlockSize));
            if (place != m_places.end())
                return extended({scan, scan + BlockSize, *place}, position);
        }
        return {m_new.size(), m_new.size(), 0};
    }

private:
    Match extended(Match match, int from) const
    {
        while (match.begin > from && match.oldBegin > 0 &&
               m_new[match.begin - 1] == m_old[match.oldBegin - 1]) {
            --match.begin;
            --match.oldBegin;
        }
        // Extends the match while half of the bytes are equal.
        for (;;) {
            const char* const fresh = m_new.constData() + match.end;
            const int oldEnd = match.oldBegin + match.end - match.begin;
            const int count = std::min({BlockSize, m_new.size() - match.end, m_old.size() - oldEnd});
            int same = 0;
            for (int i = 0; i < count; ++i)
                same += fresh[i] == m_old[oldEnd + i];
            if (count <= 0 || same * 2 < count)
                return match;
            match.end += count;
        }
    }

    const QByteArray& m_old;
    const QByteArray& m_new;
    QHash<QByteArray, int> m_places;
};

// The difference between two files. Each three control numbers are the sizes of the next pieces of changes
// and extra, and the step in the old data.
struct Difference
{
    QVector<qint64> control;
    QByteArray changes;
    QByteArray extra;
};

Difference differenceOf(const QByteArray& oldData, const QByteArray& newData)
{
    const Matcher matcher(oldData, newData);
    Difference made;
    for (Match match; match.begin < newData.size();) {
        const Match next = matcher.next(match.end);
        const int oldEnd = match.oldBegin + match.end - match.begin;
        made.control << match.end - match.begin << next.begin - match.end << next.oldBegin - oldEnd;
        for (int i = 0; i < match.end - match.begin; ++i)
            made.changes += char(newData[match.begin + i] - oldData[match.oldBegin + i]);
        made.extra += newData.mid(match.end, next.begin - match.end);
        match = next;
    }
    return made;
}

QByteArray varint(quint32 value)
{
    QByteArray bytes;
    for (; value > 0x7f; value >>= 7)
        bytes += char(value | 0x80);
    return bytes + char(value);
}

QByteArray signedVarint(qint64 value)
{
    return varint(quint32(value < 0 ? 2 * ~value + 1 : 2 * value));
}

quint32 checksum(const QByteArray& data)
{
    return ~quint32(
        ::crc32(0, reinterpret_cast<const Bytef*>(data.constData()), static_cast<uInt>(data.size())));
}

QByteArray packStreams(const QList<QByteArray>& streams)
{
    constexpr int StreamCount = 10;
    QByteArray packed = varint(20090218) + varint(StreamCount);
    for (int i = 0; i < StreamCount; ++i)
        packed += varint(quint32(streams.value(i).size()));
    return packed + streams.join();
}

// Packs the difference in the ensemble format, which separates the control numbers and leaves out bytes that
// don't change.
QByteArray packEnsembleDifference(const QByteArray& oldData, const QByteArray& newData)
{
    const Difference made = differenceOf(oldData, newData);
    QByteArray copies, extras, seeks, skips, changes;
    for (int i = 0; i < made.control.size(); i += 3) {
        copies += varint(quint32(made.control[i]));
        extras += varint(quint32(made.control[i + 1]));
        seeks += signedVarint(made.control[i + 2]);
    }
    quint32 unchanged = 0;
    for (const char change : made.changes) {
        if (change == 0) {
            ++unchanged;
            continue;
        }
        skips += varint(unchanged);
        changes += change;
        unchanged = 0;
    }
    skips += varint(unchanged);
    return "GBSDIF42" + varint(quint32(oldData.size())) + varint(checksum(oldData)) +
           varint(quint32(newData.size())) + packStreams({copies, extras, seeks, skips, changes, made.extra});
}

QByteArray contentOf(const QString& path)
{
    QFile file(path);
    return file.open(QIODevice::ReadOnly) ? file.readAll() : QByteArray();
}

bool write(const QString& path, const QByteArray& content)
{
    QFile file(path);
    return QDir().mkpath(QFileInfo(path).path()) && file.open(QIODevice::WriteOnly) &&
           file.write(content) == content.size();
}

QStringList entriesOf(const QString& folder, QDir::Filter filter)
{
    QStringList names;
    for (QDirIterator entry(folder, filter | QDir::Hidden | QDir::NoDotAndDotDot,
                            QDirIterator::Subdirectories);
         entry.hasNext();)
        names.append(QDir(folder).relativeFilePath(entry.next()));
    names.sort();
    return names;
}

} // namespace

QByteArray makePatch(const QByteArray& oldData, const QByteArray& newData)
{
    const Difference made = differenceOf(oldData, newData);
    return packPatch(made.control, made.changes, made.extra, newData.size());
}

QByteArray makeEnsemblePatch(const QByteArray& oldData, const QByteArray& newData)
{
    const QByteArray noStreams = packStreams({});
    const QByteArray unchanged = packEnsembleDifference(noStreams, noStreams);
    return varint(0x756F43) + varint(20110216) + varint(checksum(oldData)) + varint(checksum(newData)) +
           varint(quint32(newData.size())) +
           packStreams({varint(0), unchanged, unchanged, packEnsembleDifference(oldData, newData)});
}

QByteArray packPatch(const QVector<qint64>& control, const QByteArray& difference, const QByteArray& extra,
                     qint64 newSize)
{
    QByteArray numbers;
    for (const qint64 value : control)
        numbers += number(value);
    numbers = compressed(numbers);
    const QByteArray packedDifference = compressed(difference);
    return "BSDIFF40" + number(numbers.size()) + number(packedDifference.size()) + number(newSize) + numbers +
           packedDifference + compressed(extra);
}

bool makeUpdate(const QString& oldFolder, const QString& newFolder, const QString& patchFolder,
                PatchMaker make)
{
    QStringList lines;
    bool isWritten = true;
    const auto addLine = [&lines](const char* action, QString name, const QByteArray& md5 = {}) {
        lines.append(action + name.replace('/', '\\') + (md5.isEmpty() ? "\\" : '|' + md5.toHex()));
    };
    for (const QString& name : entriesOf(newFolder, QDir::Dirs)) {
        if (!QFileInfo(oldFolder + '/' + name).isDir())
            addLine("dir|add|", name);
    }
    for (const QString& name : entriesOf(newFolder, QDir::Files)) {
        const bool isNew = !QFileInfo(oldFolder + '/' + name).isFile();
        const QByteArray oldContent = contentOf(oldFolder + '/' + name);
        const QByteArray content = contentOf(newFolder + '/' + name);
        const bool isChanged = !isNew && content != oldContent;
        addLine(isNew       ? "file|add|"
                : isChanged ? "file|change|"
                            : "file|copy|",
                name, QCryptographicHash::hash(content, QCryptographicHash::Md5));
        if (isNew || isChanged)
            isWritten &= write(patchFolder + '/' + name, isNew ? content : make(oldContent, content));
        if (isNew)
            QFile::setPermissions(patchFolder + '/' + name, QFile::permissions(newFolder + '/' + name));
    }
    for (const QString& name : entriesOf(oldFolder, QDir::Files)) {
        if (!QFileInfo(newFolder + '/' + name).isFile())
            addLine("file|delete|", name);
    }
    for (const QString& name : entriesOf(oldFolder, QDir::Dirs)) {
        if (!QFileInfo(newFolder + '/' + name).isDir())
            addLine("dir|delete|", name);
    }
    return isWritten && writeDescription(patchFolder, lines);
}

bool writeDescription(const QString& patchFolder, const QStringList& lines)
{
    const QString text = QChar(QChar::ByteOrderMark) + lines.join("\r\n") + "\r\n";
    QByteArray bytes(2 * text.size(), Qt::Uninitialized);
    qToLittleEndian<quint16>(text.constData(), text.size(), bytes.data());
    return write(patchFolder + "/Update.cfg", bytes);
}

} // namespace updates
