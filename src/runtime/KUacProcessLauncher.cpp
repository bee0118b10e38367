#include "runtime/KUacProcessLauncher.h"

#include "platform/Processes.h"
#include "platform/krt/ksafe.h"
#include "runtime/KxLoggerLite.h"

#include <QFileInfo>

namespace {

constexpr char Tag[] = "KUacProcessLauncher";

void logUnlessEmpty(const char* what, const QString& value)
{
    if (!value.isEmpty())
        KxLoggerLite::writeInfo(Tag, what + value);
}

} // namespace

KUacProcessLauncher::KUacProcessLauncher(const QString& file, const QString& verb, const QString& parameters)
    : m_file(file)
    , m_verb(verb)
    , m_parameters(parameters)
{}

void KUacProcessLauncher::run()
{
    if (m_file.isEmpty())
        return runFailed("error, file is empty");
    if (!QFileInfo::exists(m_file))
        return runFailed(QString("error, file=%1, not exist").arg(m_file));
    // Folders and files that can't be run are opened by their programs, like documents.
    using krt::ksafe::KProcess;
    const bool isDocument = m_verb != "runas" && !platform::isProgramFile(m_file);
    if (isDocument ? !KProcess::checkLocalFileSafe(m_file) : !KProcess::checkApplicationSafe(m_file))
        return runFailed(QString("error, file=%1, %2")
                             .arg(m_file, isDocument ? "checkLocalFileSafe" : "checkApplicationSafe"));

    logUnlessEmpty("run, verb=", m_verb);
    logUnlessEmpty("run, file=", m_file);
    logUnlessEmpty("run, parameters=", m_parameters);
    krt::kunsafe::ShellExecuteInfo request;
    request.verb = m_verb;
    request.file = m_file;
    request.parameters = m_parameters;
    if (krt::kunsafe::KShellExecuteExW(request))
        runSuccess("run, success");
    else
        runFailed(QString("run, error=%1").arg(request.error));
}

void KUacProcessLauncher::runSuccess(const QString& message)
{
    KxLoggerLite::writeInfo(Tag, message);
    Q_EMIT finishRunProcess(m_file, m_verb, m_parameters, true, message);
}

void KUacProcessLauncher::runFailed(const QString& message)
{
    KxLoggerLite::writeWarning(Tag, message);
    Q_EMIT finishRunProcess(m_file, m_verb, m_parameters, false, message);
}

#include "moc_KUacProcessLauncher.cpp"
