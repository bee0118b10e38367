#include "web/engine/KJSBrowserProcess.h"

#include "platform/KernelEvent.h"
#include "platform/Processes.h"
#include "platform/krt/KProcessLock.h"
#include "platform/krt/dirs.h"
#include "platform/krt/ksafe.h"
#include "runtime/KxLoggerLite.h"
#include "web/engine/KJSVekAppService.h"

#include <QElapsedTimer>

#include <memory>

#include <unistd.h>

namespace {

constexpr char LockName[] = "browser_mutex.F40A97D9-611A-4184-84A4-93199B9D2A3D";
constexpr char HostProgram[] = "quillcefpluginhost";
constexpr int LongestStart = 10000;
constexpr int PauseBetweenLooks = 10;

using LaunchResult = KJSBrowserProcess::LaunchResult;

// Waits until the process has created its event. Returns false if the process ends before that.
bool waitForHost(qint64 processId, const QString& holdEvent)
{
    const platform::KernelHandle process = platform::openProcess(processId);
    QElapsedTimer timer;
    timer.start();
    bool hasEnded = process < 0;
    while (!hasEnded && !platform::KernelEvent::exists(holdEvent) && !timer.hasExpired(LongestStart))
        hasEnded = platform::isSignalled(process, PauseBetweenLooks);
    if (process >= 0)
        ::close(process);
    return !hasEnded;
}

bool startBrowserHost(const QString& pipeName, const QString& holdEvent)
{
    const QStringList arguments = QStringList("--server=" + pipeName) + rendererSwitchList();
    qint64 processId = 0;
    return krt::ksafe::KProcess::StartDetach(krt::dirs::frameworks(HostProgram), arguments, QString(),
                                             &processId) &&
           waitForHost(processId, holdEvent);
}

LaunchResult launchUnderLock(const QString& pipeName)
{
    const auto release = [](IKProcessLockInstance* lock) { lock->release(); };
    const std::unique_ptr<IKProcessLockInstance, decltype(release)> lock(
        _XCreateKProcessLockInstance(LockName), release);
    if (pipeName.isEmpty() || !lock || !lock->lock())
        return KJSBrowserProcess::LaunchFailed;
    const QString holdEvent = KJSBrowserProcess::holdEventName(pipeName);
    if (platform::KernelEvent::exists(holdEvent))
        return KJSBrowserProcess::LaunchRunning;
    return startBrowserHost(pipeName, holdEvent) ? KJSBrowserProcess::LaunchStarted
                                                 : KJSBrowserProcess::LaunchFailed;
}

} // namespace

LaunchResult KJSBrowserProcess::launch(const QString& pipeName)
{
    const LaunchResult result = launchUnderLock(pipeName);
    const QString line =
        QStringLiteral("[KJSBrowserProcess::launch] Launch browser process. result: %1").arg(result);
    KxLoggerLite::writeInfo("kjsbrowserprocess", line);
    return result;
}

QString KJSBrowserProcess::holdEventName(const QString& pipeName)
{
    return pipeName.left(pipeName.lastIndexOf(".pipe")) + ".hold.event";
}

namespace corvane {

LaunchResult launchBrowserProcess()
{
    return KJSBrowserProcess::launch(browserPipeName());
}

} // namespace corvane
