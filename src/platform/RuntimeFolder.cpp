#include "platform/RuntimeFolder.h"

#include "platform/Diagnostics.h"
#include "platform/UserFolder.h"

#include <QCryptographicHash>
#include <QFile>
#include <QStandardPaths>
#include <QUrl>

#include <cerrno>
#include <cstring>
#include <mutex>

#include <sys/stat.h>
#include <unistd.h>

namespace platform {

namespace {

constexpr mode_t OwnerOnly = 0700;
constexpr int LongestName = 120;

bool isPrivateFolder(const QByteArray& path)
{
    struct stat state;
    // lstat doesn't follow a link that somebody else may have put there.
    return ::lstat(path.constData(), &state) == 0 && S_ISDIR(state.st_mode) && state.st_uid == ::getuid() &&
           (state.st_mode & 0777) == OwnerOnly;
}

QString privateFolder(const QString& path)
{
    const QByteArray name = QFile::encodeName(path);
    if (::mkdir(name.constData(), OwnerOnly) != 0 && errno != EEXIST) {
        report(Severity::Warning, "runtime folder",
               QString("%1: can't create the folder: %2")
                   .arg(path, QString::fromLocal8Bit(std::strerror(errno))));
        return QString();
    }
    if (isPrivateFolder(name))
        return path;
    report(Severity::Error, "runtime folder",
           path + ": isn't used, because it belongs to another user or others can access it");
    return QString();
}

QString findRuntimeFolder()
{
    QString session = QFile::decodeName(qgetenv("XDG_RUNTIME_DIR"));
    // Programs outside the session, such as those that cron or sudo start, must find the ones in it.
    if (session.isEmpty()) {
        const QString usual = QString("/run/user/%1").arg(::getuid());
        if (isPrivateFolder(QFile::encodeName(usual)))
            session = usual;
    }
    if (!session.isEmpty()) {
        const QString folder = privateFolder(session + "/corvane");
        if (!folder.isEmpty())
            return folder;
    }
    const QString cache = QStandardPaths::writableLocation(QStandardPaths::GenericCacheLocation);
    const QString home = cache + "/corvane-run";
    const QString temporary = QFile::decodeName(qgetenv("TMPDIR"));
    const QString shared =
        QString("%1/corvane-%2").arg(temporary.isEmpty() ? "/tmp" : temporary).arg(::getuid());
    // In a shared folder, another user could occupy the name; in the home folder, nobody can. Once a program
    // has used the home folder, all others must use it, too, so that they find each other.
    const QString folder = isPrivateFolder(QFile::encodeName(home)) ? QString() : privateFolder(shared);
    if (!folder.isEmpty())
        return folder;
    makeUserFolder(cache);
    return privateFolder(home);
}

} // namespace

QString runtimeFolder()
{
    static std::mutex mutex;
    const std::lock_guard lock(mutex);
    static QString folder = findRuntimeFolder();
    // The system deletes the folder when the user's last login session ends.
    if (!folder.isEmpty() && !QFile::exists(folder))
        folder = findRuntimeFolder();
    return folder;
}

QString fileNameFor(const QString& name)
{
    QByteArray encoded = QUrl::toPercentEncoding(name, " {}()@+,;=!$&'");
    if (encoded.startsWith('.'))
        encoded.replace(0, 1, "%2E");
    if (encoded.size() > LongestName) {
        const QByteArray digest = QCryptographicHash::hash(name.toUtf8(), QCryptographicHash::Sha1).toHex();
        encoded = encoded.left(LongestName - digest.size() - 1) + '-' + digest;
    }
    return QString::fromLatin1(encoded);
}

} // namespace platform
