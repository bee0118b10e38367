#include "runtime/patching/UpdateEntry.h"

#include "platform/PathInside.h"
#include "runtime/patching/PatchErrorRecord.h"

#include <QFile>
#include <QtEndian>

#include <algorithm>
#include <cerrno>

namespace patching {

namespace {

const struct
{
    UpdateOpType op;
    const char* name; // in update descriptions
    const char* reportedName;
} Operations[] = {
    {otInvalid, nullptr, "otInvalid"},
    {otAdd, "add", "otAdd"},
    {otDelete, "delete", "otDelete"},
    {otChange, "change", "otChange"},
    {otForceAdd, "forceadd", "otForceAdd"},
    {otCopy, "copy", "otCopy"},
    {otChangeForBackup, "chgbk", "otChangeForBackup"},
    {otCopyForBackup, "copybk", "otCopyForBackup"},
};

// Returns false for names that would change the updated folder itself or anything outside it.
bool isSafeName(const QString& name)
{
    const bool hasDrive = name.size() > 1 && name[1] == ':';
    return !hasDrive && platform::leadsInside(localPath(name));
}

// In lines without a digest, the name is followed by one more character.
QString nameOf(const QStringList& fields)
{
    return fields.size() > 3 ? fields[2] : fields[2].chopped(qMin(1, fields[2].size()));
}

bool readFields(const QString& line, UpdateEntry& entry)
{
    const QStringList fields = line.split('|');
    entry.filename = nameOf(fields);
    entry.fakename = entry.filename;
    entry.op = opTypeFromName(fields[1]);
    if (fields[0] == "dir") {
        entry.type = FolderEntry;
        return fields.size() == 3 && (entry.op == otAdd || entry.op == otDelete);
    }
    entry.type = FileEntry;
    if (fields[0] != "file" || entry.op == otInvalid)
        return false;
    if (fields.size() > 3)
        hexToMd5(fields.last(), entry.newMd5);
    // A separator at the end of the line doesn't begin a fifth field.
    const bool hasFiveFields = fields.size() == 5 && !fields[4].isEmpty();
    if (hasFiveFields && (entry.op == otChange || entry.op == otChangeForBackup))
        entry.fakename = fields[3];
    if (entry.op == otCopy || entry.op == otCopyForBackup)
        entry.oldMd5 = entry.newMd5;
    return true;
}

} // namespace

UpdateOpType opTypeFromName(const QString& name)
{
    for (const auto& operation : Operations) {
        if (operation.name && name == operation.name)
            return operation.op;
    }
    return otInvalid;
}

PatchResult parseUpdateLine(const QString& line, UpdateEntry& entry)
{
    entry = {};
    const int second = line.indexOf('|', line.indexOf('|') + 1);
    if (line.count('|') < 2 || second == line.size() - 1)
        return PatchFailed;
    if (readFields(line, entry) && isSafeName(entry.filename) && isSafeName(entry.fakename))
        return PatchDone;
    entry = {};
    return PatchInvalidLine;
}

PatchResult readUpdateCfg(QVector<UpdateEntry>& entries, const QString& path, PatchErrorRecord& errors)
{
    entries.clear();
    const auto fail = [&errors](int id, const QString& description) {
        errors.setError(id, description);
        return PatchFailed;
    };
    QFile file(path);
    errno = 0;
    if (!file.open(QIODevice::ReadOnly))
        return fail(112, path + ':' + QString::number(errorNumber(errno)));
    const qint64 size = file.size();
    if (size <= 10)
        return fail(113, path + ':' + QString::number(size));
    const QByteArray mark = file.read(2);
    if (mark.size() != 2)
        return fail(114, path + ':' + QString::number(errorNumber(errno)));
    if (mark != "\xff\xfe")
        return fail(115, path);
    const QByteArray bytes = file.readAll();
    if (bytes.size() != size - 2)
        return fail(116, path);

    QString text(bytes.size() / 2, Qt::Uninitialized);
    qFromLittleEndian<quint16>(bytes.constData(), text.size(), text.data());
    for (int begin = 0; begin < text.size();) {
        const int end = text.indexOf("\r\n", begin);
        const QString line = text.mid(begin, end < 0 ? -1 : end - begin);
        UpdateEntry entry;
        if (parseUpdateLine(line, entry) != PatchDone)
            return fail(117, line);
        entries.append(entry);
        begin = end < 0 ? text.size() : end + 2;
    }
    return PatchDone;
}

QString describeEntry(const UpdateEntry& entry)
{
    const auto operation = std::find_if(std::begin(Operations), std::end(Operations),
                                        [&entry](const auto& row) { return row.op == entry.op; });
    const QString type = entry.type == FolderEntry ? "dir" : entry.type == FileEntry ? "file" : "";
    return "type: " + type + "|op: " + (operation == std::end(Operations) ? "" : operation->reportedName) +
           "|oldMd5: " + md5ToHex(entry.oldMd5) + "|newMd5: " + md5ToHex(entry.newMd5) +
           "|filename: " + entry.filename + "|fakename: " + entry.fakename;
}

QString md5ToHex(const Md5Digest& digest)
{
    return QByteArray::fromRawData(reinterpret_cast<const char*>(digest.data()), int(digest.size())).toHex();
}

void hexToMd5(const QString& text, Md5Digest& digest)
{
    if (text.size() != int(2 * digest.size()))
        return;
    // Each pair of digits ends at the first invalid character.
    const auto valueOf = [](QChar character) {
        const int value = QString("0123456789abcdef").indexOf(character.toLower());
        return character.unicode() < 128 ? value : -1;
    };
    for (std::size_t i = 0; i < digest.size(); ++i) {
        const int high = valueOf(text[int(2 * i)]);
        const int low = valueOf(text[int(2 * i + 1)]);
        digest[i] = static_cast<unsigned char>(high < 0 ? 0 : low < 0 ? high : high * 16 + low);
    }
}

QString md5MismatchText(const QString& filename, const Md5Digest& expected, const Md5Digest& actual)
{
    return filename + '|' + md5ToHex(expected) + '|' + md5ToHex(actual);
}

} // namespace patching
