#include "platform/Processes.h"

#include "platform/FileTypes.h"

#include <QDir>
#include <QFileInfo>
#include <QMimeDatabase>
#include <QRegularExpression>

#include <ctime>
#include <pwd.h>
#include <sys/syscall.h>
#include <unistd.h>

namespace platform {

namespace {

QByteArray read(const QString& path)
{
    QFile file(path);
    return file.open(QFile::ReadOnly) ? file.readAll() : QByteArray();
}

// Returns the fields after the process's name, beginning with its state. The name itself can contain spaces
// and brackets.
QList<QByteArray> statusFields(const QString& process)
{
    const QByteArray status = read(QStringLiteral("/proc/%1/stat").arg(process));
    const int nameEnd = status.lastIndexOf(')');
    return nameEnd < 0 ? QList<QByteArray>() : status.mid(nameEnd + 2).split(' ');
}

// Reads the link to the program, which is accessible only for this user's processes, or else the command
// line.
QString programNameOf(const QString& process)
{
    QString program = QFile::symLinkTarget(QStringLiteral("/proc/%1/exe").arg(process));
    // The system adds this if the program's file was replaced while it runs.
    program.remove(QRegularExpression(" \\(deleted\\)$"));
    if (!program.isEmpty())
        return QFileInfo(program).fileName();
    const QByteArray commandLine = read(QStringLiteral("/proc/%1/cmdline").arg(process));
    return QFileInfo(QFile::decodeName(commandLine.constData())).fileName();
}

bool hasDocumentName(const QString& file)
{
    // Spaces and punctuation after the suffix are easily overlooked.
    QString name = file;
    while (!name.isEmpty() && !name.back().isLetterOrNumber())
        name.chop(1);
    const QString suffix = QFileInfo(name).suffix();
    bool isVersion = false; // for example in "python3.9"; manual pages have such names, too
    suffix.toUInt(&isVersion);
    if (isVersion)
        return false;
    // The system may not know the suite's own file types.
    if (corvane::findFileType(suffix))
        return true;
    const QMimeType type = QMimeDatabase().mimeTypeForFile(name, QMimeDatabase::MatchExtension);
    return !type.isDefault() && !type.inherits("application/x-executable") &&
           !type.inherits("application/x-sharedlib");
}

} // namespace

bool isProcessRunning(quint32 processId)
{
    const QByteArray state = statusFields(QString::number(processId)).value(0);
    return !state.isEmpty() && state != "Z" && state != "X";
}

KernelHandle openProcess(qint64 processId)
{
    return int(::syscall(SYS_pidfd_open, pid_t(processId), 0));
}

QVector<quint32> processesOf(const QString& programName)
{
    QVector<quint32> found;
    for (const QString& entry : QDir("/proc").entryList(QDir::Dirs | QDir::NoDotAndDotDot)) {
        bool isProcess = false;
        const quint32 processId = entry.toUInt(&isProcess);
        if (isProcess && !programName.isEmpty() && programNameOf(entry) == programName)
            found << processId;
    }
    return found;
}

bool isProgramFile(const QString& file)
{
    const QFileInfo information(file);
    return information.isFile() && information.isExecutable() && !hasDocumentName(file);
}

QDateTime ownStartTime()
{
    // In ticks since the system was started.
    constexpr int StartTimeField = 19;
    bool isKnown = false;
    const qint64 ticks = statusFields("self").value(StartTimeField).toLongLong(&isKnown);
    timespec sinceBoot;
    if (!isKnown || clock_gettime(CLOCK_BOOTTIME, &sinceBoot) != 0)
        return {};
    const qint64 started = ticks * 1000 / sysconf(_SC_CLK_TCK);
    const qint64 now = sinceBoot.tv_sec * 1000 + sinceBoot.tv_nsec / 1'000'000;
    return QDateTime::currentDateTime().addMSecs(started - now);
}

bool isAdministrator()
{
    return geteuid() == 0;
}

QString userName()
{
    passwd record;
    passwd* found = nullptr;
    // Large enough for any name, folder and description.
    char texts[16384];
    const bool isKnown = ::getpwuid_r(geteuid(), &record, texts, sizeof texts, &found) == 0 && found;
    return isKnown ? QString::fromLocal8Bit(found->pw_name) : QString();
}

} // namespace platform
