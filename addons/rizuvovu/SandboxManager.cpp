#include "SandboxManager.h"

#include "ImportTables.h"
#include "ProgramStarts.h"

#include <QDir>
#include <QFileInfo>
#include <QStandardPaths>

#include <cstdio>
#include <cstdlib>
#include <cstring>
#include <string_view>

#include <fcntl.h>
#include <sys/stat.h>
#include <unistd.h>

namespace {

const QString LogVersion = QStringLiteral("1");

std::set<std::string, std::less<>> namesOf(const QStringList& list)
{
    std::set<std::string, std::less<>> names;
    for (const QString& name : list) {
        if (!name.isEmpty())
            names.insert(QFile::encodeName(name).toStdString());
    }
    return names;
}

// Writes the file's real path to found, because the same path can lead elsewhere in the broker, for example
// through "/proc/self". found is empty if no path leads to the file, which was deleted or is only in memory.
// Returns false if there is no such file. Can be called in a forked child.
bool findFile(const char* path, char (&found)[PATH_MAX])
{
    const int file = ::open(path, O_PATH | O_CLOEXEC);
    if (file < 0)
        return ::access(path, F_OK) == 0;
    char link[32];
    std::snprintf(link, sizeof link, "/proc/self/fd/%d", file);
    const ssize_t size = ::readlink(link, found, sizeof found - 1);
    found[size < 0 ? 0 : size] = 0;
    // The link of a deleted file ends in " (deleted)", and another file can have that name.
    struct stat opened, named;
    if (::fstat(file, &opened) != 0 || ::stat(found, &named) != 0 || opened.st_dev != named.st_dev ||
        opened.st_ino != named.st_ino)
        found[0] = 0;
    ::close(file);
    return true;
}

// Finds the program in the folders of PATH, as execvp() does.
bool findInPath(const char* name, char (&found)[PATH_MAX])
{
    const char* folder = std::getenv("PATH");
    if (!folder)
        folder = "/bin:/usr/bin";
    for (;; ++folder) {
        const char* const end = ::strchrnul(folder, ':');
        char path[PATH_MAX];
        std::snprintf(path, sizeof path, "%.*s%s%s", int(end - folder), folder, end == folder ? "" : "/",
                      name);
        struct stat state;
        if (::access(path, X_OK) == 0 && ::stat(path, &state) == 0 && S_ISREG(state.st_mode))
            return findFile(path, found);
        folder = end;
        if (!*folder)
            return false;
    }
}

// Returns the program that would be started, or an empty string if there is none.
QString programOf(const StartNotice& notice, pid_t process)
{
    const QString path = QFile::decodeName(notice.path);
    if (StartFunctions[notice.function].searchesPath && !path.contains('/'))
        return QStandardPaths::findExecutable(path);
    const QString folder = QFile::symLinkTarget(QString("/proc/%1/cwd").arg(process));
    const QFileInfo program(QDir(folder).filePath(path));
    return program.exists() ? program.absoluteFilePath() : QString();
}

SandboxMessage* interceptOf(const StartNotice& notice, pid_t process)
{
    auto* const message = new SandboxIntercept;
    message->apiName = StartFunctions[notice.function].name;
    const QString program = programOf(notice, process);
    message->target = program.isEmpty() ? QFile::decodeName(notice.path) : program;
    message->stack = {notice.caller};
    message->logVersion = LogVersion;
    return message;
}

} // namespace

SandboxManager& SandboxManager::instance()
{
    static auto* const manager = new SandboxManager;
    return *manager;
}

bool SandboxManager::install(const SandboxExecArgs& arguments)
{
    if (m_isInstalled)
        return true;
    if (!m_notices.isOpen())
        return false;
    if ((arguments.flags & SandboxProcessBlackList) && !(arguments.flags & SandboxNoProcessCheck))
        m_forbidden = namesOf(arguments.blackProcessList);
    m_unchecked = namesOf(arguments.peCheckWhiteList);
    m_isChecking = arguments.flags & SandboxPeCheck;
    redirectImports(programStarts());
    return m_isInstalled = true;
}

bool SandboxManager::mayStart(unsigned function, const char* path, const void* caller, const char* file)
{
    const char* const slash = path ? std::strrchr(path, '/') : nullptr;
    const std::string_view name = slash ? slash + 1 : path ? path : "";
    const bool isForbidden = m_forbidden.find(name) != m_forbidden.end();
    const bool isChecked = m_isChecking && m_hasBroker && m_unchecked.find(name) == m_unchecked.end();
    if (name.empty() || (!isForbidden && !isChecked))
        return true;

    StartNotice notice;
    notice.function = function;
    notice.caller = reinterpret_cast<uint64_t>(caller);
    const size_t length = std::strlen(path);
    // The system can't start a program with such a long path.
    if (length >= sizeof notice.path)
        return true;
    std::memcpy(notice.path, path, length + 1);
    if (!isForbidden) {
        const bool isSearched = StartFunctions[function].searchesPath && !slash;
        // If the program doesn't exist, it can't be started anyway.
        if (!(isSearched ? findInPath(path, notice.path) : findFile(file ? file : path, notice.path)))
            return true;
        notice.kind = StartNotice::IsIntact;
        if (*notice.path && m_notices.ask(notice))
            return true;
        if (!*notice.path)
            std::memcpy(notice.path, path, length + 1);
    }
    notice.kind = StartNotice::Refused;
    m_notices.send(notice);
    return false;
}

void SandboxManager::setBrokerEnabled(bool isEnabled)
{
    m_hasBroker = isEnabled;
}

SandboxMessage* SandboxManager::takeMessage()
{
    StartNotice notice;
    pid_t process = 0;
    int descriptor = -1;
    while (m_notices.receive(notice, process, descriptor)) {
        if (notice.kind == StartNotice::Refused)
            return interceptOf(notice, process);
        const QString program = programOf(notice, process);
        // It was deleted, or is only in memory.
        if (program.isEmpty()) {
            StartNotices::answer(descriptor, false);
            continue;
        }
        auto* const message = new SandboxFileIntegrity;
        message->path = program;
        message->answer = [descriptor](bool isIntact) { StartNotices::answer(descriptor, isIntact); };
        return message;
    }
    return nullptr;
}

void SandboxManager::releaseMessage(SandboxMessage* message)
{
    if (message->kind == SandboxMessage::Intercept)
        delete static_cast<SandboxIntercept*>(message);
    else
        delete static_cast<SandboxFileIntegrity*>(message);
}

bool SandboxManager::destructionOk()
{
    return areImportsRedirected();
}

extern "C" {

Q_DECL_EXPORT bool Exec(const SandboxExecArgs* arguments)
{
    return arguments && SandboxManager::instance().install(*arguments);
}

Q_DECL_EXPORT ISandboxManager* GetSandboxManager()
{
    return &SandboxManager::instance();
}
}
