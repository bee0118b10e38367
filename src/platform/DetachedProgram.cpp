#include "platform/DetachedProgram.h"

#include "platform/FileDescriptor.h"

#include <QFile>
#include <QStandardPaths>

#include <algorithm>
#include <cerrno>
#include <csignal>
#include <vector>

#include <fcntl.h>
#include <spawn.h>
#include <sys/wait.h>
#include <unistd.h>

namespace platform {

namespace {

using Texts = std::vector<QByteArray>;

Texts commandLine(const DetachedProgram& wanted)
{
    // A program in the current folder isn't run: anybody could have put it there.
    const QString& program = wanted.program;
    Texts texts = {
        QFile::encodeName(program.contains('/') ? program : QStandardPaths::findExecutable(program))};
    for (const QString& argument : wanted.arguments)
        texts.push_back(QFile::encodeName(argument));
    return texts;
}

Texts environmentWith(const std::map<QString, QString>& variables)
{
    Texts texts;
    for (char** variable = environ; *variable; ++variable)
        texts.push_back(*variable);
    for (const auto& [name, value] : variables) {
        const QByteArray beginning = name.toLocal8Bit() + '=';
        const auto isReplaced = [&](const QByteArray& text) { return text.startsWith(beginning); };
        texts.erase(std::remove_if(texts.begin(), texts.end(), isReplaced), texts.end());
        texts.push_back(beginning + value.toLocal8Bit());
    }
    return texts;
}

// Returns pointers to the texts, as the system expects them. They are valid as long as the texts.
std::vector<char*> pointersTo(Texts& texts)
{
    std::vector<char*> pointers;
    for (QByteArray& text : texts)
        pointers.push_back(text.data());
    pointers.push_back(nullptr);
    return pointers;
}

// Called in a forked child. There, locks that another thread held are never released, including the
// allocator's.
pid_t startInChild(const char* folder, char* const* arguments, char* const* variables)
{
    ::setsid();
    ::signal(SIGPIPE, SIG_DFL); // Qt ignores it
    pid_t process = 0;
    const bool isStarted = (!*folder || ::chdir(folder) == 0) &&
                           ::posix_spawn(&process, arguments[0], nullptr, nullptr, arguments, variables) == 0;
    return isStarted ? process : 0;
}

} // namespace

// Doesn't use QProcess::startDetached(), which allocates memory between fork and exec.
qint64 DetachedProgram::start() const
{
    Texts argumentTexts = commandLine(*this);
    Texts variableTexts = environmentWith(variables);
    const std::vector<char*> argumentPointers = pointersTo(argumentTexts);
    const std::vector<char*> variablePointers = pointersTo(variableTexts);
    const QByteArray folderPath = QFile::encodeName(folder);

    int answer[2];
    if (::pipe2(answer, O_CLOEXEC | O_NONBLOCK) != 0)
        return 0;
    const FileDescriptor reader(answer[0]);
    const FileDescriptor writer(answer[1]);
    // The program is started by a child of a child, so that it never becomes a zombie of this process.
    const pid_t child = ::fork();
    if (child == 0) {
        const pid_t process =
            startInChild(folderPath.constData(), argumentPointers.data(), variablePointers.data());
        ::_exit(::write(writer, &process, sizeof process) == sizeof process ? 0 : 1);
    }
    if (child < 0)
        return 0;
    while (::waitpid(child, nullptr, 0) < 0 && errno == EINTR) {
    }
    pid_t process = 0;
    return ::read(reader, &process, sizeof process) == sizeof process ? process : 0;
}

} // namespace platform
