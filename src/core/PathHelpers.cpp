#include "core/PathHelpers.h"

#include "platform/FileUse.h"
#include "platform/UserFolder.h"
#include "platform/krt/dirs.h"

#include <QDir>
#include <QDirIterator>
#include <QRegularExpression>

namespace corvane {

namespace {

QString comparable(QString path)
{
    toNativeSeparators(path);
    return QDir::cleanPath(path);
}

} // namespace

bool checkIsFileLocking(const QString& path)
{
    const QFileInfo info(path);
    if (info.isFile())
        return platform::isFileInUse(path);
    if (!info.isDir())
        return false;
    // The iterator doesn't follow links to folders, so there are no endless loops.
    QDirIterator files(path, QDir::Files | QDir::Hidden | QDir::System, QDirIterator::Subdirectories);
    while (files.hasNext()) {
        const QString file = files.next();
        if (files.fileInfo().isFile() && platform::isFileInUse(file))
            return true;
    }
    return false;
}

bool isNetWorkPath(const QString& path)
{
    return isNetworkAddress(path) ||
           (path.size() > 1 && QDir::isAbsolutePath(path) && platform::isOnNetworkOrRemovable(path));
}

bool isNetworkAddress(const QString& path)
{
    static const QRegularExpression address("^(https?:|//|\\\\\\\\)",
                                            QRegularExpression::CaseInsensitiveOption);
    return address.match(path).hasMatch();
}

bool makePath(const QString& path)
{
    return platform::makeUserFolder(path);
}

QString toCloudSeparators(const QString& path)
{
    static const QRegularExpression separator("[\\\\/]");
    return path.split(separator, Qt::SkipEmptyParts).join('\\');
}

void toNativeSeparators(QString& path)
{
    path.replace('\\', '/');
}

bool isValidAbsolutePath(const QString& path)
{
    static const QRegularExpression forbidden("[:*?\"<>|]");
    if (path.contains(QChar::Null))
        return false;
    if (path.startsWith('/'))
        return !path.contains(forbidden);
    if (path.size() < 2 || !path[0].isLetter() || path[1] != ':')
        return false;
    if (path.size() == 3 && path[2] != '/' && path[2] != '\\')
        return false;
    return !path.mid(3).contains(forbidden);
}

bool isInsideFolder(const QString& path, const QString& folder)
{
    if (path.isEmpty() || folder.isEmpty())
        return false;
    const QString inner = comparable(path);
    QString outer = comparable(folder);
    if (inner.compare(outer, Qt::CaseInsensitive) == 0)
        return true;
    if (!outer.endsWith('/'))
        outer += '/';
    return inner.startsWith(outer, Qt::CaseInsensitive);
}

bool isPathInAddonPool(const QString& path)
{
    return krt::dirs::inPluginDownloadDir(path.trimmed());
}

} // namespace corvane
