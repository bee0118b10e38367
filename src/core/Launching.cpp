#include "core/Launching.h"

#include "platform/Processes.h"
#include "platform/desktop/TopLevelWindows.h"
#include "platform/krt/dirs.h"
#include "platform/krt/kcc.h"
#include "platform/krt/kcmc.h"
#include "platform/krt/ksafe.h"
#include "runtime/KProcessLauncher.h"
#include "runtime/KUacProcessLauncher.h"
#include "runtime/ciphers/KAesEncrypt.h"
#include "runtime/threads/ThreadsAtEnd.h"

#include <QCryptographicHash>
#include <QDesktopServices>
#include <QFile>
#include <QRegularExpression>
#include <QThreadPool>
#include <QUrl>

#include <atomic>

namespace corvane {

namespace {

constexpr int KeySize = 16;
constexpr int LongestLaunch = 5000;

// Returns a token that proves to the launcher that the command is from a program that knows the user's key.
// Returns an empty string if there is no key.
QString certificateToken(const QByteArray& command, const QByteArray& initialisationVector)
{
    const QByteArray key =
        QByteArray::fromBase64(krt::kcc::flushRead("mavzarn/MavProtocolLocalKey").toString().toLatin1());
    if (key.size() != KeySize)
        return {};
    const QByteArray digest = QCryptographicHash::hash(command, QCryptographicHash::Sha256).toBase64();
    QString token;
    return KAesEncrypt::aesEncryptCBCMode(key, initialisationVector, digest, token) ? token : QString();
}

bool launchByProtocol(const QString& launcher, const QString& command)
{
    const QByteArray encoded = command.toUtf8().toBase64();
    // The launcher uses the same text.
    const QByteArray sharedText = krt::kcmc::value("mavzarn", "LaunchTokenText").toUtf8();
    const QByteArray token = QCryptographicHash::hash(encoded + sharedText, QCryptographicHash::Md5).toHex();
    QByteArray vector;
    if (sharedText.isEmpty() || !KAesEncrypt::generateAesKey(vector, KeySize))
        return false;

    QString address = "mavzarn://type=mavlaunch&cmd=" + encoded + "&token=" + token;
    const QString certificate = certificateToken(encoded, vector);
    if (!certificate.isEmpty())
        address += "&cert_token=" + certificate + "&cert_type=local&iv=" + vector.toBase64() +
                   "&business_from=_launchByMavZarn";
    return krt::ksafe::KProcess::StartDetach(launcher, {address});
}

// Runs the launcher on another thread, also if this program ends right after that.
void launch(QRunnable* launcher)
{
    // Never deleted, because its destructor would wait without a limit, like that of Qt's own pool.
    static auto* const launchers = new QThreadPool;
    static std::atomic<bool> areAwaited{false};
    const auto haveFinished = [](int milliseconds) {
        areAwaited = false;
        return launchers->waitForDone(milliseconds);
    };
    launchers->start(launcher);
    if (!areAwaited.exchange(true))
        awaitThreadsAtEnd(haveFinished, "startProcess", LongestLaunch);
}

} // namespace

void startProcess(const QString& file, const QString& verb, const QString& parameters)
{
    launch(new KUacProcessLauncher(file, verb, parameters));
}

void startProcess(const QString& program, const QString& arguments)
{
    launch(new KProcessLauncher(arguments, program, true));
}

bool launchCommand(const QString& command, const LaunchOptions& options)
{
    const QString launcher = krt::dirs::compactLaunchExePath();
    if (command.isEmpty() || launcher.isEmpty() || !QFile::exists(launcher))
        return false;
    switch (options.mode) {
    case LaunchOptions::Direct:
    case LaunchOptions::DirectToo:
        startProcess(launcher, command);
        return true;
    case LaunchOptions::ByProtocol:
        return launchByProtocol(launcher, command);
    default:
        return false;
    }
}

// Backslashes are only escaped before a quote, including the closing one.
QString quotedArgument(QString argument)
{
    static const QRegularExpression beforeQuote("(\\\\*)(\"|\\z)");
    argument.replace(beforeQuote, "\\1\\1\\2");
    return '"' + argument.replace('"', "\\\"") + '"';
}

QString joinCommandLineParam(const QStringList& arguments)
{
    // A line without spaces is one argument, whatever it contains.
    static const QRegularExpression separators("[ \t\"]");
    QStringList quoted;
    for (const QString& argument : arguments) {
        const bool isSplit = arguments.size() > 1 ? argument.contains(separators) : argument.contains(' ');
        const bool needsQuotes = isSplit && !argument.startsWith('"') && !argument.endsWith('"');
        quoted << (needsQuotes ? quotedArgument(argument) : argument);
    }
    return quoted.join(' ');
}

bool gotoUri(const QString& url)
{
    return krt::ksafe::KProcess::checkUrl(url) && QDesktopServices::openUrl(QUrl(url, QUrl::TolerantMode));
}

bool openFilePath(const QString& path, bool select)
{
    return krt::ksafe::exploreTo(path, select);
}

bool isProcessRunning(quint32 processId)
{
    return platform::isProcessRunning(processId);
}

QVector<quint32> getProcessIDByName(const QString& name)
{
    return platform::processesOf(name);
}

bool hasAdminPrivileges()
{
    return platform::isAdministrator();
}

QDateTime getCurProcessStartDateTime()
{
    static const QDateTime started = platform::ownStartTime();
    return started;
}

qint64 getOriginOwnerWindow(qint64 window)
{
    return qint64(platform::ownerOf(quint64(window)));
}

} // namespace corvane
