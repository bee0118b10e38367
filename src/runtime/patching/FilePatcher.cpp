/*
 * Chooses a patcher by mode and by the patch's first bytes, and turns its result into text for
 * reports. In mode 1, the patcher's code and the system's error are packed into one number while
 * errno is still fresh. describePatchFailure() unpacks it later, so it needs the same mode that
 * patchFile() got. The facts about files are gathered only then and show their state at that time.
 */
#include "runtime/patching/FilePatcher.h"

#include "platform/Modules.h"
#include "runtime/patching/EnsemblePatch.h"

#include <QFile>
#include <QFileInfo>

#include <cerrno>
#include <unistd.h>

namespace patching {

namespace {

// In diff mode 1, the lowest byte of a code is the ensemble patcher's result. If a file couldn't be opened or
// written, the other bytes contain the system's error number.
int withReason(int code)
{
    // For example, EACCES has the number 5, so EnsembleNotOpened becomes 5 << 8 | 3 = 1283.
    // Without a system error, the code stays below 256.
    const bool hasReason = code == EnsembleNotOpened || code == EnsembleNotWritten;
    return hasReason ? errorNumber(errno) << 8 | code : code;
}

bool isBsPatch(const QString& path)
{
    // A patch that can't be opened counts as the other format. The ensemble patcher then fails to
    // open it as well and reports the reason.
    QFile file(path);
    return file.open(QFile::ReadOnly) && file.read(8) == "BSDIFF40";
}

// Updates for this mode can contain patches of both formats.
int patchFileOfEitherFormat(const QString& patchPath, const QString& oldPath, const QString& newPath,
                            const FileProgress& progress)
{
    // Otherwise an error from an earlier call could get into the code if a patcher fails without
    // setting errno.
    errno = 0;
    if (!isBsPatch(patchPath))
        return withReason(ensemblePatchFile(patchPath, oldPath, newPath, progress));
    const int code = bspatchFile(patchPath, oldPath, newPath, progress);
    // Translated so that describePatchFailure() has to know only one code for a file that couldn't
    // be written. Other results pass unchanged.
    return code == BsPatchNotWritten ? withReason(EnsembleNotWritten) : code;
}

QString bits(quint32 value)
{
    // Pads with zeros to 32 digits, so 5 becomes 29 zeros followed by 101.
    return QString("%1").arg(value, 32, 2, QChar('0'));
}

// Returns two numbers that have the same meaning on every system.
QString describeFileState(const QString& path)
{
    const QFileInfo file(path);
    if (!file.exists())
        return "File not exist;";
    quint32 attributes = 0;
    if (!(file.permissions() & (QFile::WriteOwner | QFile::WriteGroup | QFile::WriteOther)))
        attributes |= 0x01;
    if (file.isHidden())
        attributes |= 0x02;
    if (file.isDir())
        attributes |= 0x10;
    // 0x80 is used only if no other bit is set, so the number is never 0.
    return "File exist;attr:" + bits(attributes ? attributes : 0x80) + ';';
}

QString describeAccessRights(const QString& path)
{
    static const struct
    {
        int asked;
        quint32 rights;
    } table[] = {{R_OK, 0x120089}, {W_OK, 0x120116}, {X_OK, 0x1200a0}};
    const QByteArray name = QFile::encodeName(path);
    if (::access(name.constData(), F_OK) != 0)
        return "get security info failed;";
    // The values overlap and are combined bit by bit: a file that can be read and written, but not
    // executed, gives 0x12019f.
    quint32 rights = 0;
    for (const auto& row : table) {
        if (::access(name.constData(), row.asked) == 0)
            rights |= row.rights;
    }
    return "AssessMask:" + bits(rights) + ';';
}

QString describeUnopenedPatch(const QString& path, int error)
{
    // These are numbers from errorNumber(), not values of errno. An error without a case adds no
    // facts.
    switch (error) {
    case 5:
        return describeFileState(path) + describeAccessRights(path);
    case 123:
    case 161:
        return "path:" + path + ';';
    case 206:
        return "len:" + QString::number(path.size()) + "path:" + path + ';';
    default:
        return {};
    }
}

QString describeUnwrittenFile(const QString& path, int error)
{
    switch (error) {
    case 3:
        return QFileInfo(path).isDir() ? "" : "path not exists;";
    case 32:
        return path.size() > 3 && (path.endsWith("dll") || path.endsWith(".so")) &&
                       platform::isLoadedInThisProcess(path)
                   ? "dll loaded by this process;"
                   : "";
    case 206:
        return "len:" + QString::number(path.size()) + ";path:" + path + ';';
    // Other errors, such as 5, get the same facts as for a patch, but about the new file. 206 has
    // its own case, because its text is punctuated differently.
    default:
        return describeUnopenedPatch(path, error);
    }
}

} // namespace

PatchResult patchFile(const QString& oldPath, const QString& newPath, const QString& patchPath, int diffMode,
                      const PatchProgressCallback& progress, int& code)
{
    const auto reportPatchProgress = [&progress](const QString& path, int percent) {
        // The report exists only during the call, so the callback must not keep the pointer.
        const PatchProgress report{-1, percent, path};
        if (progress)
            progress(&report);
    };
    code = (diffMode == 1 ? patchFileOfEitherFormat : bspatchFile)(patchPath, oldPath, newPath,
                                                                   reportPatchProgress);
    // Both patchers' results are compared with this value, so EnsembleDone must stay equal to it.
    return code == BsPatchDone ? PatchDone : PatchFailed;
}

QString describePatchFailure(const QString& newPath, const QString& patchPath, int diffMode, int code)
{
    // Below 256 there is no system error to unpack, and the number alone is the description.
    if (diffMode != 1 || code < 256)
        return QString::number(code);
    // 1283 gives status 3 and error 5, and so "crgErr:3; winErr:5;Info:" before the facts.
    const int status = code & 255;
    const int error = code >> 8;
    QString facts;
    if (status == EnsembleNotOpened)
        facts = describeUnopenedPatch(patchPath, error);
    else if (status == EnsembleNotWritten)
        facts = describeUnwrittenFile(newPath, error);
    // The facts are appended after arg(), so a percent sign in a path isn't taken for a
    // placeholder.
    return QString("crgErr:%1; winErr:%2;Info:").arg(status).arg(error) + facts;
}

} // namespace patching
