/*
 * Passes log lines to the functions that KxLogLibrary has found. The ordinary write functions
 * first ask init(), whose first call runs start(): it reads the settings, names the log, follows
 * the application object and redirects the platform's reports. The functions whose names end with
 * V skip init() and go straight to the library. Qt's messages arrive through msgHandler() until
 * onAboutToQuit() takes it out again. Code that runs inside start() must not call init(), because
 * the result isn't known yet.
 */
#include "runtime/KxLoggerLite.h"

#include "platform/Diagnostics.h"
#include "platform/Modules.h"
#include "platform/UserFolder.h"
#include "platform/krt/kcmc.h"
#include "platform/krt/krt.h"
#include "platform/krt/settings.h"
#include "runtime/KxLogLibrary.h"
#include "runtime/KxLogSaver.h"

#include <QCoreApplication>

#include <cstdarg>
#include <cstdio>

namespace {

// Drops the line if the library has no such function. The library gets pointers into the caller's
// strings, which are enough because it uses them only during the call.
void hand(const wchar_t* level, const std::wstring& tag, const std::wstring& message)
{
    if (const auto writeMsg = KxLogLibrary::instance().writeMsg)
        writeMsg(level, tag.c_str(), message.c_str());
}

void hand(const wchar_t* level, const char* tag, const QString& message)
{
    hand(level, QString::fromUtf8(tag).toStdWString(), message.toStdWString());
}

void writePlatformReport(platform::Severity severity, const QString& component, const QString& message)
{
    // A severity other than Error and Warning is logged as Info.
    const wchar_t* level = severity == platform::Severity::Error     ? L"Error"
                           : severity == platform::Severity::Warning ? L"Warning"
                                                                     : L"Info";
    hand(level, component.toStdWString(), message.toStdWString());
}

// Returns the application's name. If it has none, returns the name of the suite's application whose main
// library is loaded.
QString logName()
{
    const QString name = QCoreApplication::applicationName();
    if (!name.isEmpty())
        return name;
    // The order decides if several are loaded: with both "plix" and "vekpdf", the result is
    // "plix".
    for (const char* application : {"vek", "plix", "vorn", "vekpdf"}) {
        if (platform::isLoadedInThisProcess(krt::getLibFileName(QLatin1String(application))))
            return QLatin1String(application);
    }
    return {};
}

// Installs the library's message handler, unless the program has its own.
void handleMessages()
{
    // Each call returns the handler that was installed before it and restores Qt's own. The first
    // therefore returns the present handler and the second Qt's own. If both are the same, the
    // program has none. On a later call, msgHandler() may be the present one and is simply put
    // back.
    const QtMessageHandler present = qInstallMessageHandler(nullptr);
    const QtMessageHandler ofQt = qInstallMessageHandler(nullptr);
    qInstallMessageHandler(present == ofQt ? KxLoggerLite::msgHandler : present);
}

// Handles Qt's messages until the application quits.
void followApplication()
{
    // Created by the first call and destroyed when the process exits, so its destructor also ends
    // logging in a program that never had an application object.
    static KxLogSaver saver;
    // The connection belongs to one application object, so each new one needs its own.
    if (const QCoreApplication* const application = QCoreApplication::instance())
        QObject::connect(application, &QCoreApplication::aboutToQuit, &saver, &KxLogSaver::onAboutToQuit);
    if (krt::KCommonSettings().value(QStringLiteral("enableqmsghandler"), QStringLiteral("true")).toBool())
        handleMessages();
}

bool start()
{
    // A missing value converts to 0, so logging stays on unless the setting is 1.
    const krt::KCommonSettings settings;
    if (settings.value(QStringLiteral("disablemavlog")).toInt() == 1)
        return false;
    if (!krt::kcmc::support(QStringLiteral("WriteLog")))
        return false;

    // Loaded first, because everything below may write to the log.
    const auto defineLogName = KxLogLibrary::instance().explicitDefineLogName;
    // The library would leave a new folder to root.
    platform::makeUserFolder(QString::fromStdWString(KxLoggerLite::getMavLogSavePath()));
    // The name has to be set before the first line is written, because it takes effect with the
    // next file that is opened. An empty name isn't passed on.
    const QString name = logName();
    if (defineLogName && !name.isEmpty())
        defineLogName(name.toStdWString().c_str());

    // Called immediately if there is an application object, and again for each new one.
    qAddPreRoutine(followApplication);
    // Without an application object, qAddPreRoutine() only remembers the function. This call makes
    // sure that Qt's messages are handled even before there is one.
    if (!QCoreApplication::instance())
        followApplication();

    // The reports are passed to the log library directly, because the logger is still being initialised and
    // would wait for itself.
    platform::setReportSink(writePlatformReport);
    return true;
}

} // namespace

std::wstring KxLoggerLite::Info()
{
    return L"Info";
}

std::wstring KxLoggerLite::Warning()
{
    return L"Warning";
}

std::wstring KxLoggerLite::Error()
{
    return L"Error";
}

std::wstring KxLoggerLite::Fatal()
{
    return L"Fatal";
}

std::wstring KxLoggerLite::Fixed()
{
    return L"Fixed";
}

// Like the other functions that ask init(), this may be the call that starts logging, and it drops
// the line if logging is off.
void KxLoggerLite::writeInfo(const char* tag, const QString& message)
{
    if (init())
        hand(L"Info", tag, message);
}

void KxLoggerLite::writeWarning(const char* tag, const QString& message)
{
    if (init())
        hand(L"Warning", tag, message);
}

void KxLoggerLite::writeError(const char* tag, const QString& message)
{
    if (init())
        hand(L"Error", tag, message);
}

void KxLoggerLite::writeInfo(const std::wstring& tag, const std::wstring& message)
{
    if (init())
        hand(L"Info", tag, message);
}

void KxLoggerLite::writeWarning(const std::wstring& tag, const std::wstring& message)
{
    if (init())
        hand(L"Warning", tag, message);
}

void KxLoggerLite::writeError(const std::wstring& tag, const std::wstring& message)
{
    if (init())
        hand(L"Error", tag, message);
}

void KxLoggerLite::writeFatal(const std::wstring& tag, const std::wstring& message)
{
    if (init())
        hand(L"Fatal", tag, message);
}

// The level isn't compared with the known names but passed on as it is.
void KxLoggerLite::writeMsg(const std::wstring& level, const std::wstring& tag, const std::wstring& message)
{
    if (init())
        hand(level.c_str(), tag, message);
}

// Doesn't ask init(), so it neither depends on the settings nor starts logging. If this is the
// first line, start() hasn't set the log's name yet.
void KxLoggerLite::writeInfoV(const std::wstring& tag, const std::wstring& message)
{
    hand(L"Info", tag, message);
}

void KxLoggerLite::writeWarningV(const std::wstring& tag, const std::wstring& message)
{
    hand(L"Warning", tag, message);
}

// Asks canWrite() before the arguments are touched, so a level that isn't written costs no
// formatting. The arguments must match the format, as the library reads them through the va_list.
void KxLoggerLite::writeLevelV(int level, const char* file, int line, const char* function,
                               const wchar_t* tag, const wchar_t* format, ...)
{
    const KxLogLibrary& library = KxLogLibrary::instance();
    if (!library.canWrite || !library.writeMsgFmtW || !library.canWrite(level))
        return;
    va_list arguments;
    va_start(arguments, format);
    library.writeMsgFmtW(level, file, line, function, tag, format, arguments);
    va_end(arguments);
}

void KxLoggerLite::msgHandler(QtMsgType type, const QMessageLogContext& context, const QString& message)
{
    if (type == QtCriticalMsg) {
        writeError(L"QtCriticalMsg", message.toStdWString());
    } else if (type == QtFatalMsg) {
        writeFatal(L"QtFatalMsg", message.toStdWString());
        // The program ends now. Otherwise, its terminal would only say "Aborted".
        std::fprintf(stderr, "%s\n", qPrintable(qFormatLogMessage(type, context, message)));
    }
}

// Must not ask init(), because start() calls this function while init() is still waiting for its
// result.
std::wstring KxLoggerLite::getMavLogSavePath()
{
    const auto savePath = KxLogLibrary::instance().getMavLogSavePath;
    return savePath ? savePath() : std::wstring();
}

// Looks the value up on each call. A missing switch counts as off, and so does a number other than
// 1.
bool KxLoggerLite::isLogInfoTypeEnable()
{
    const platform::Settings viewer(QSettings::UserScope, QStringLiteral("MavLogViewer"));
    return viewer.value(QStringLiteral("InfoTypeLogSwitch"), 0).toInt() == 1;
}

bool KxLoggerLite::isUsedMavLogPlugin()
{
    return true;
}

void KxLoggerLite::setConstraint(
    const std::function<bool(const std::wstring&, const std::wstring&, const std::wstring&)>&)
{}

// Takes the present handler out to see which it is, and puts it back unless it is msgHandler(). A
// handler that the program has installed since then is thus kept. Runs more than once if
// KxLogSaver's slot was called, because the temporary object and the static one both end here.
void KxLoggerLite::onAboutToQuit()
{
    const QtMessageHandler present = qInstallMessageHandler(nullptr);
    if (present != KxLoggerLite::msgHandler)
        qInstallMessageHandler(present);
    // Comes after the handler was removed, so that new messages of Qt no longer go to a library
    // that has been told to quit.
    if (const auto quit = KxLogLibrary::instance().onAboutToQuit)
        quit();
}

// The static variable lets one thread run start() while others wait for the result. The answer
// then holds until the process ends, even if the settings change.
bool KxLoggerLite::init()
{
    static const bool enabled = start();
    return enabled;
}

// No pointer may be null, because each is converted to a std::wstring.
void _mav_log_msg(const wchar_t* level, const wchar_t* tag, const wchar_t* message)
{
    KxLoggerLite::writeMsg(level, tag, message);
}

#include "moc_KxLoggerLite.cpp"
