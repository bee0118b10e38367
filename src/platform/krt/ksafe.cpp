/*
 * Starts programs, opens documents and addresses, loads libraries, and judges what may be opened.
 * The checks in KProcess pass their result through tell(), which informs the subscribers and hands
 * the result back. Programs and libraries are judged by the owner and permissions of their files,
 * addresses by their scheme, and documents by their format. KShellExecuteExW() gives documents and
 * addresses to the desktop, and starts programs through StartDetach().
 */
#include "platform/krt/ksafe.h"

#include "platform/CommandLine.h"
#include "platform/DetachedProgram.h"
#include "platform/Diagnostics.h"
#include "platform/Modules.h"
#include "platform/Processes.h"
#include "platform/desktop/Desktop.h"
#include "platform/krt/dirs.h"
#include "platform/krt/krt.h"

#include <QDesktopServices>
#include <QDir>
#include <QFile>
#include <QFileInfo>
#include <QStandardPaths>
#include <QUrl>

#include <algorithm>
#include <cerrno>
#include <memory>
#include <mutex>
#include <vector>

#include <sys/stat.h>
#include <unistd.h>

namespace krt::ksafe {

namespace {

struct Subscription
{
    KProcess::SafeCheckNotify notify;
    void* context;
};

struct Subscriptions
{
    std::mutex mutex;
    // The address of a subscription is its handle. Pointers keep it the same when the vector
    // grows.
    std::vector<std::unique_ptr<Subscription>> all;
};

Subscriptions& subscriptions()
{
    static auto* instance = new Subscriptions;
    return *instance;
}

bool tell(KProcess::SafeCheckType type, bool result, const QString& detail)
{
    // The receivers are copied so that they are called without the lock and can subscribe or
    // unsubscribe themselves. One that is removed by another thread in the meantime can still get
    // this call.
    std::vector<Subscription> receivers;
    {
        std::lock_guard lock(subscriptions().mutex);
        for (const auto& subscription : subscriptions().all)
            receivers.push_back(*subscription);
    }
    for (const Subscription& receiver : receivers)
        receiver.notify(receiver.context, type, result, detail);
    return result;
}

// Returns the permissions if the path belongs to the system or this user, else 0.
mode_t ownMode(const QString& path)
{
    // stat() follows links, so the owner and permissions are those of the target.
    struct stat state;
    const bool exists = ::stat(QFile::encodeName(path).constData(), &state) == 0;
    return exists && (state.st_uid == 0 || state.st_uid == ::getuid()) ? state.st_mode : 0;
}

// Returns whether only the system or this user can have written the file.
bool isTrusted(const QString& file)
{
    const mode_t mode = ownMode(file);
    // The mode 0 isn't a regular file, so missing files and those of other users fail here. A file
    // with the permissions 0755 passes; with 0775 it fails, because its group can write.
    return S_ISREG(mode) && (mode & (S_IWGRP | S_IWOTH)) == 0;
}

// Returns whether desktops treat a file with this beginning as a desktop entry, also without its extension.
bool isDesktopEntry(const QByteArray& header)
{
    constexpr const char* beginnings[] = {"[Desktop Action", "[KDE Desktop Entry]", "# Config File",
                                          "# KDE Config File"};
    return header.contains("[Desktop Entry]") ||
           std::any_of(std::begin(beginnings), std::end(beginnings),
                       [&header](const char* beginning) { return header.startsWith(beginning); });
}

} // namespace

bool KProcess::StartDetach(const QString& program, const QStringList& arguments, const QString& folder,
                           qint64* processId, const Variables& variables)
{
    const qint64 process = platform::DetachedProgram{program, arguments, folder, variables}.start();
    // If the start fails, the caller's variable keeps its value.
    if (process && processId)
        *processId = process;
    return process != 0;
}

bool KProcess::checkApplicationSafe(const QString& file)
{
    const bool isSafe = isTrusted(file) && QFileInfo(file).isExecutable();
    return tell(BadSignature, isSafe, file);
}

bool KProcess::checkUrl(const QString& url)
{
    static const QStringList schemes = {"http", "https", "mailto", "ftp", "ftps"};
    // A text such as "notes.txt" has no scheme and is refused. So is "file:", which is in neither
    // list.
    const QUrl parsed(url.trimmed(), QUrl::TolerantMode);
    const QString scheme = parsed.scheme().toLower();
    // If no program is installed for an address, some desktops pass it to a web browser, which passes it
    // back.
    const bool isSafe =
        schemes.contains(scheme) || (suiteSchemes().contains(scheme) && platform::opensScheme(scheme));
    return tell(Url, parsed.isValid() && isSafe, url);
}

bool KProcess::checkLocalFileSafe(const QString& file)
{
    const bool isSafe = QFileInfo::exists(file) && dirs::isFileFormatSafe(file);
    return tell(LocalFile, isSafe, file);
}

void* KProcess::subscribeSafeCheckNotify(SafeCheckNotify notify, void* context)
{
    std::lock_guard lock(subscriptions().mutex);
    subscriptions().all.push_back(std::make_unique<Subscription>(Subscription{notify, context}));
    return subscriptions().all.back().get();
}

void KProcess::unsubscribeSafeCheckNotify(void* handle)
{
    std::lock_guard lock(subscriptions().mutex);
    auto& all = subscriptions().all;
    // A handle that isn't in the list removes nothing.
    all.erase(
        std::remove_if(all.begin(), all.end(), [handle](const auto& entry) { return entry.get() == handle; }),
        all.end());
}

bool checkPEFile(const QString& path)
{
    QFile file(path);
    constexpr int LongestHeader = 64;
    // isFile() comes first, because opening a named pipe would wait for a writer. A file that
    // can't be read counts as no program.
    return QFileInfo(path).isFile() && file.open(QFile::ReadOnly) && checkPEFile(file.read(LongestHeader));
}

bool checkPEFile(const QByteArray& content)
{
    // The content can be a whole document. Only its beginning is searched for zeros and desktop
    // entries, so a text that quotes "[Desktop Entry]" further down doesn't count. The ELF literal
    // is in two parts because "E" would otherwise belong to the hexadecimal escape.
    const QByteArray header = content.left(64);
    // A text can begin with "MZ", too, but contains no zeros.
    return content.startsWith("\x7f"
                              "ELF") ||
           content.startsWith("#!") || (content.startsWith("MZ") && header.contains('\0')) ||
           isDesktopEntry(header);
}

bool KLibrary::isSafe(const QString& path)
{
    // Resolves links, so that the loop below climbs through the folders that really contain the
    // file. A relative or missing path gives an empty string, which isTrusted() refuses.
    QString real = QDir::isAbsolutePath(path) ? QFileInfo(path).canonicalFilePath() : QString();
    if (!isTrusted(real))
        return false;
    // A user who can rename things in a parent folder could replace the library.
    while (real.size() > 1) {
        // For "/opt/suite/a.so", this checks "/opt/suite", "/opt" and finally "/", whose length of
        // 1 ends the loop.
        real = QFileInfo(real).path();
        const mode_t folder = ownMode(real);
        // In a folder with the sticky bit, users can't rename the files of others. So 1777, as is
        // usual for /tmp, is accepted, but 0777 isn't. A folder of another user has the mode 0 and
        // is refused.
        if (!folder || ((folder & S_IWOTH) && !(folder & S_ISVTX)))
            return false;
    }
    return true;
}

bool KLibrary::loadFramework(const QString& baseName)
{
    return load(dirs::frameworks(getLibFileName(baseName)));
}

bool KLibrary::load(const QString& path)
{
    // QLibrary would search the system's folders for a relative name. m_library isn't touched, so
    // errorString() still describes the previous attempt.
    if (!QDir::isAbsolutePath(path))
        return false;
    m_library.setFileName(path);
    if (platform::loadWithParts(m_library))
        return true;
    platform::report(platform::Severity::Warning, "libraries", m_library.errorString());
    return false;
}

QFunctionPointer KLibrary::resolve(const char* name)
{
    // Without this test, QLibrary::resolve() would try to load the library itself, without the
    // steps in load().
    return m_library.isLoaded() ? m_library.resolve(name) : nullptr;
}

const QStringList& suiteSchemes()
{
    // Must be in lowercase, because checkUrl() looks for the scheme in lowercase.
    static const QStringList schemes = {"mavvek", "mavapp", "mavplix", "mavvorn", "mavpdf", "mavzarn"};
    return schemes;
}

bool exploreTo(const QString& path, bool select)
{
    return platform::showInFileManager(path, select);
}

} // namespace krt::ksafe

namespace krt::kunsafe {

bool KShellExecuteExW(ShellExecuteInfo& info)
{
    // Reset first, so that a structure that is used again doesn't keep the results of the last
    // call.
    info.processId = 0;
    info.error = 0;
    const QFileInfo file(info.file);
    const bool isProgram = platform::isProgramFile(info.file);
    // A file that isn't a program but has the verb "runas" doesn't go to the desktop. It continues
    // below, where isProgram is false, and ends with ENOENT.
    if (!isProgram && info.verb != "runas") {
        // An existing file wins over an address of the same text. Its path becomes absolute,
        // because the desktop doesn't know this process's current folder.
        const QUrl url = file.exists() ? QUrl::fromLocalFile(file.absoluteFilePath()) : QUrl(info.file);
        const bool isOpened = !info.file.isEmpty() && QDesktopServices::openUrl(url);
        info.error = isOpened ? 0 : ENOENT;
        return isOpened;
    }
    QString program = file.absoluteFilePath();
    QStringList arguments = platform::splitCommandLine(info.parameters);
    if (info.verb == "runas") {
        // pkexec expects the program as its first argument: "/opt/tool" with "-x" becomes "pkexec
        // /opt/tool -x". If pkexec isn't installed, `program` becomes empty and nothing is
        // started.
        arguments.prepend(program);
        program = QStandardPaths::findExecutable("pkexec");
    }
    const bool isStarted = isProgram && !program.isEmpty() &&
                           ksafe::KProcess::StartDetach(program, arguments, info.folder, &info.processId);
    info.error = isStarted ? 0 : ENOENT;
    return isStarted;
}

} // namespace krt::kunsafe
