#include "platform/RuntimeFolder.h"

#include "platform/Diagnostics.h"

#include <QCryptographicHash>
#include <QDir>
#include <QFile>
#include <QStandardPaths>
#include <QUrl>

#include <cerrno>
#include <cstring>

#include <sys/stat.h>
#include <unistd.h>

namespace platform {

namespace {

constexpr mode_t OwnerOnly = 0700;
constexpr int LongestName = 120;

bool isPrivateFolder(const QByteArray& path)
{
    struct stat state;
    // lstat: a link that somebody else put there isn't followed.
    return ::lstat(path.constData(), &state) == 0 && S_ISDIR(state.st_mode) && state.st_uid == ::getuid() &&
           (state.st_mode & 0777) == OwnerOnly;
}

QString privateFolder(const QString& path)
{
    const QByteArray name = QFile::encodeName(path);
    if (::mkdir(name.constData(), OwnerOnly) != 0 && errno != EEXIST) {
        report(Severity::Warning, "runtime folder",
               QString("%1: %2").arg(path, QString::fromLocal8Bit(std::strerror(errno))));
        return QString();
    }
    if (isPrivateFolder(name))
        return path;
    report(Severity::Error, "runtime folder",
           path + ": isn't this user's own folder with access for nobody else");
    return QString();
}

QString findRuntimeFolder()
{
    const QString session = QFile::decodeName(qgetenv("XDG_RUNTIME_DIR"));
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
    // Whoever was there first could keep the user out; nobody else comes into the home folder. Programs that
    // have gone there once meet there from then on.
    const QString folder = isPrivateFolder(QFile::encodeName(home)) ? QString() : privateFolder(shared);
    if (!folder.isEmpty())
        return folder;
    QDir().mkpath(cache);
    return privateFolder(home);
}

} // namespace

QString runtimeFolder()
{
    static const QString folder = findRuntimeFolder();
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
