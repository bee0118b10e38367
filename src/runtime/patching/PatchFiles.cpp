/*
 * Helps the patching code with paths, error numbers and operations on files and folders. Some
 * functions work on path texts with backslashes, while those that touch the disk take local paths.
 * Most of the latter return false on failure, and those built on the standard file system
 * functions also leave the reason in errno, which errorNumber() can translate.
 */
#include "runtime/patching/PatchFiles.h"

#include "platform/WholeFile.h"
#include "runtime/ciphers/Digests.h"

#include <QFile>
#include <QFileInfo>

#include <algorithm>
#include <cerrno>
#include <filesystem>

namespace fs = std::filesystem;

namespace patching {

namespace {

constexpr int BlockSize = 1024 * 1024;

fs::path systemPath(const QString& path)
{
    return QFile::encodeName(path).toStdString();
}

// The standard functions report errors in an object. Copying it to errno lets callers treat all
// failures alike.
bool succeeded(const std::error_code& error)
{
    if (error)
        errno = error.value();
    return !error;
}

// Returns the index after the last backslash or, without one, after the last colon: 2 for both
// "a\b.txt" and "c:x". If neither exists, lastIndexOf() gives -1 and the result is 0.
int endOfFolder(const QString& path)
{
    const int backslash = path.lastIndexOf('\\');
    return 1 + (backslash >= 0 ? backslash : path.lastIndexOf(':'));
}

} // namespace

QString fileDirPart(const QString& path)
{
    return path.left(endOfFolder(path));
}

QString fileNamePart(const QString& path)
{
    // A bare name without a folder gives an empty text, not the name itself.
    const int end = endOfFolder(path);
    return end > 0 ? path.mid(end) : QString();
}

QString withTrailingBackslash(const QString& path)
{
    return path.isEmpty() || path.endsWith('\\') ? path : path + '\\';
}

QString withoutTrailingBackslash(const QString& path)
{
    return path.endsWith('\\') ? path.chopped(1) : path;
}

void toBackslashes(QString& path)
{
    path.replace('/', '\\');
}

QString localPath(const QString& text)
{
    return QString(text).replace('\\', '/');
}

int errorNumber(int systemError)
{
    static const struct
    {
        int systemError;
        int number;
    } table[] = {
        {0, 0},        {ENOENT, 2},      {ENOTDIR, 3},  {EMFILE, 4},         {ENFILE, 4},
        {EACCES, 5},   {EPERM, 5},       {EISDIR, 5},   {ENOMEM, 8},         {EXDEV, 17},
        {EROFS, 19},   {ETXTBSY, 32},    {EBUSY, 32},   {EINVAL, 87},        {ENOSPC, 112},
        {EDQUOT, 112}, {ENOTEMPTY, 145}, {EEXIST, 183}, {ENAMETOOLONG, 206},
    };
    // Several system errors can share one number, so it can't be translated back. Unlisted errors
    // become 31.
    const auto row = std::find_if(std::begin(table), std::end(table), [systemError](const auto& candidate) {
        return candidate.systemError == systemError;
    });
    constexpr int generalFailure = 31;
    return row == std::end(table) ? generalFailure : row->number;
}

bool createDirectoryTree(const QString& path)
{
    std::error_code error;
    // The returned value is ignored, because it is also false if the folder already exists. Only
    // the error counts.
    fs::create_directories(systemPath(path), error);
    return succeeded(error);
}

bool isExistingFile(const QString& path)
{
    const QFileInfo file(path);
    return file.exists() && !file.isDir();
}

bool fileMd5(const QString& path, Md5Digest& digest)
{
    QFile file(path);
    if (!file.open(QIODevice::ReadOnly | QIODevice::Unbuffered))
        return false;
    MD5 running;
    QByteArray block(BlockSize, Qt::Uninitialized);
    qint64 count;
    while ((count = file.read(block.data(), block.size())) > 0)
        running.update(block.constData(), std::size_t(count));
    // read() gives 0 at the end and a negative number on an error, so a partly read file never
    // yields a digest.
    if (count < 0)
        return false;
    std::copy_n(running.finalize(), digest.size(), digest.begin());
    return true;
}

bool deleteDirectoryTree(const QString& path)
{
    const fs::path root = systemPath(path);
    std::error_code error;
    // If there is no folder at the path, there is nothing to do, and a plain file is left alone.
    if (!fs::is_directory(root, error))
        return true;
    // A link to a folder also gets here, but only the link is removed. The folder behind it keeps
    // its permissions and content.
    if (!fs::is_symlink(root, error)) {
        const auto unprotect = [](const fs::path& folder) {
            std::error_code ignored;
            fs::permissions(folder, fs::perms::owner_all, fs::perm_options::add, ignored);
        };
        // Entries can't be listed or removed in a folder without the owner's rights, so the root
        // needs them before the iterator opens it. Each subfolder is returned before the iterator
        // enters it, so it gets them in time.
        unprotect(root);
        for (fs::recursive_directory_iterator entry(root, error), end; !error && entry != end;
             entry.increment(error)) {
            std::error_code ignored;
            if (!entry->is_symlink(ignored) && entry->is_directory(ignored))
                unprotect(entry->path());
        }
    }
    // Replaces any error of the loop, so only the removal itself decides the result.
    fs::remove_all(root, error);
    return succeeded(error);
}

bool copyFile(const QString& from, const QString& to)
{
    QFile source(from);
    errno = 0;
    if (!source.open(QIODevice::ReadOnly | QIODevice::Unbuffered))
        return false;
    // Only after the source is open, so a missing source doesn't cost the old target.
    clearWay(to);
    if (!platform::writeWholeFile(to, platform::contentOf(source)))
        return false;
    std::error_code ignored;
    fs::last_write_time(systemPath(to), fs::last_write_time(systemPath(from), ignored), ignored);
    return copyPermissions(from, to);
}

bool copyPermissions(const QString& from, const QString& to)
{
    std::error_code error;
    const fs::perms wanted = fs::status(systemPath(from), error).permissions();
    // Changes nothing if the permissions are already equal, which avoids a needless failure on a
    // file of another owner.
    if (!error && fs::status(systemPath(to), error).permissions() != wanted && !error)
        fs::permissions(systemPath(to), wanted, error);
    return succeeded(error);
}

void clearWay(const QString& path)
{
    const QFileInfo file(path);
    // Removes a link itself, not its target. Folders and writable files stay, and a failed removal
    // isn't reported here.
    if (file.isSymLink() || (file.isFile() && !file.isWritable()))
        QFile::remove(path);
}

} // namespace patching
