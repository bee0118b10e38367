#include "runtime/KProcessLauncher.h"

#include "platform/CommandLine.h"
#include "platform/Processes.h"
#include "platform/krt/dirs.h"
#include "runtime/KScenarioEnvGuard.h"

using krt::ksafe::KProcess;

namespace {

QString withoutQuotes(const QString& program)
{
    const bool isQuoted = program.size() > 1 && program.startsWith('"') && program.endsWith('"');
    return isQuoted ? program.mid(1, program.size() - 2) : program;
}

QStringList argumentList(const QString& line)
{
    if (line.isEmpty())
        return {};
    return line.contains(' ') ? platform::splitCommandLine(line) : QStringList(line);
}

} // namespace

KProcessLauncher::KProcessLauncher(const QString& arguments, const QString& program, bool withoutHandle)
    : m_arguments(arguments)
    , m_program(program)
    , m_withoutHandle(withoutHandle)
{}

void KProcessLauncher::run()
{
    const QString program = withoutQuotes(m_program);
    if (program.isEmpty()) {
        Q_EMIT finishLaunchingProcess(false, NoHandle);
        return;
    }
    const QStringList arguments = argumentList(m_arguments);
    const KScenarioEnvGuard scenario("KSafeStartElevated", program, arguments.join(' '));
    qint64 processId = 0;
    const bool isStarted =
        KProcess::StartDetach(program, arguments, krt::dirs::app(), &processId, scenario.variables());
    const bool wantsHandle = isStarted && !m_withoutHandle;
    Q_EMIT finishLaunchingProcess(isStarted, wantsHandle ? platform::openProcess(processId) : NoHandle);
}

#include "moc_KProcessLauncher.cpp"
