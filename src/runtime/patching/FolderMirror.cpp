/*
 * Makes one folder equal to another, sharing files through hard links where possible. Each file is
 * first linked or copied under a temporary name and then renamed over its target, so the target is
 * never half written. For a folder, entries that don't fit are removed first, then files are
 * placed and subfolders handled by recursion, and permissions come last.
 */
#include "runtime/patching/FolderMirror.h"

#include "platform/RuntimeFolder.h"
#include "runtime/patching/PatchFiles.h"

#include <QDir>
#include <QFile>
#include <QFileInfo>

#include <cstdio>
#include <sys/stat.h>
#include <unistd.h>

namespace patching {

namespace {

// System is needed to list broken links too, which would otherwise be left out.
constexpr auto Everything = QDir::AllEntries | QDir::Hidden | QDir::System | QDir::NoDotAndDotDot;

bool isRealFolder(const QFileInfo& entry)
{
    // A link to a folder is treated like a file, so neither deleting nor mirroring goes through it
    // into the other folder.
    return entry.isDir() && !entry.isSymLink();
}

bool isSameFile(const QByteArray& one, const QByteArray& other)
{
    struct stat first;
    struct stat second;
    // lstat() compares links themselves, not their targets. Inode numbers are unique only within
    // one device, so both values must match.
    return ::lstat(one.constData(), &first) == 0 && ::lstat(other.constData(), &second) == 0 &&
           first.st_ino == second.st_ino && first.st_dev == second.st_dev;
}

bool remove(const QFileInfo& entry)
{
    return isRealFolder(entry) ? deleteDirectoryTree(entry.filePath()) : QFile::remove(entry.filePath());
}

bool linkOrCopy(const QByteArray& from, const QByteArray& to)
{
    if (::link(from.constData(), to.constData()) == 0)
        return true;
    const QFileInfo source(QFile::decodeName(from));
    // Checked before isFile(), which follows links. A link is recreated with the same target text
    // instead of copying the content behind it.
    if (!source.isSymLink())
        return source.isFile() && copyFile(source.filePath(), QFile::decodeName(to));
    // readlink() adds no terminating zero. The array is filled with zeros and its last byte is
    // never offered, so the text always ends.
    QByteArray target(PATH_MAX, '\0');
    return ::readlink(from.constData(), target.data(), std::size_t(target.size() - 1)) > 0 &&
           ::symlink(target.constData(), to.constData()) == 0;
}

} // namespace

bool placeFile(const QString& from, const QString& to)
{
    const QByteArray source = QFile::encodeName(from);
    const QByteArray target = QFile::encodeName(to);
    // Besides saving work, this is needed for the renaming: rename() does nothing if both names
    // are links to the same file, and the temporary name would remain.
    if (isSameFile(source, target))
        return true;
    const QFileInfo file(to);
    // In the target's folder, so that the renaming stays within one file system. A leftover from
    // an interrupted run is removed first, because link() fails if the name exists.
    const QByteArray placing =
        QFile::encodeName(file.path() + "/." + platform::fileNameFor(file.fileName()) + ".placing");
    ::unlink(placing.constData());
    const bool isPlaced =
        linkOrCopy(source, placing) && ::rename(placing.constData(), target.constData()) == 0;
    if (!isPlaced)
        ::unlink(placing.constData());
    return isPlaced;
}

bool mirrorFolder(const QString& from, const QString& to)
{
    if (!createDirectoryTree(to))
        return false;
    // Makes a write-protected folder writable. At the end, it gets the same permissions as the other folder.
    if (::access(QFile::encodeName(to).constData(), R_OK | W_OK | X_OK) != 0)
        ::chmod(QFile::encodeName(to).constData(), 0700);

    const QDir model(from);
    const QFileInfoList present = QDir(to).entryInfoList(Everything);
    for (const QFileInfo& entry : present) {
        const QFileInfo wanted(model.filePath(entry.fileName()));
        // A broken link doesn't count as existing, so links are asked for separately. Entries of
        // the same kind stay until they are replaced, but a folder in place of a file must go,
        // since a file can't be renamed over it.
        const bool isKept =
            (wanted.exists() || wanted.isSymLink()) && isRealFolder(wanted) == isRealFolder(entry);
        if (!isKept && !remove(entry))
            return false;
    }
    const QFileInfoList wanted = model.entryInfoList(Everything);
    for (const QFileInfo& entry : wanted) {
        const QString target = to + '/' + entry.fileName();
        if (isRealFolder(entry) ? !mirrorFolder(entry.filePath(), target)
                                : !placeFile(entry.filePath(), target))
            return false;
    }
    // Done last, because a write-protected folder would refuse new entries.
    return copyPermissions(from, to);
}

} // namespace patching
