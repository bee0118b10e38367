#include "platform/UserFolder.h"

#include <QDir>
#include <QFile>
#include <QFileInfo>

#include <sys/stat.h>
#include <unistd.h>

namespace platform {

bool makeUserFolder(const QString& path)
{
    if (path.isEmpty())
        return false;
    const QString folder = QDir::cleanPath(QFileInfo(path).absoluteFilePath());
    if (!QFileInfo::exists(folder) && makeUserFolder(QFileInfo(folder).path()) && QDir().mkdir(folder))
        leaveToUser(QFile::encodeName(folder));
    return QFileInfo(folder).isDir(); // another program may have created it
}

bool leaveToUser(const QByteArray& path)
{
    struct stat own;
    struct stat folder;
    if (::geteuid() != 0 || ::lstat(path.constData(), &own) != 0 ||
        ::stat(path.left(path.lastIndexOf('/')).constData(), &folder) != 0)
        return true;
    // The user could have put a link in its place, which must not be followed.
    return own.st_uid == folder.st_uid || ::lchown(path.constData(), folder.st_uid, folder.st_gid) == 0;
}

} // namespace platform
