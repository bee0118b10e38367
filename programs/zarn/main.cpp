// The cloud service's process. Programs start it, with or without a command line. It ends soon after the last
// of them has ended.

#include "../TestServerTrust.h"
#include "CloudLink.h"
#include "CloudService.h"

#include "core/KCoreApplication.h"
#include "platform/krt/kcmc.h"
#include "plugins/channel/KPluginChannelManager.h"

#include <QDeadlineTimer>
#include <QThread>
#include <QTimer>

#include <fcntl.h>
#include <unistd.h>

namespace {

constexpr int LongestWait = 10000;
constexpr int PauseBetweenLooks = 10;

// Closes the standard streams. Otherwise, whoever reads the output of a program and its children would wait
// for this process, too.
void closeOutput()
{
    const int nothing = ::open("/dev/null", O_RDWR | O_CLOEXEC);
    for (const int output : {STDIN_FILENO, STDOUT_FILENO, STDERR_FILENO})
        ::dup2(nothing, output);
    ::close(nothing);
}

// Passes the command line to the process that already provides the service, as soon as it accepts
// connections. Returns an error if there is none: starting another process would fail for the same reason.
int forwardCommand(const QString& commandLine)
{
    const QDeadlineTimer limit(LongestWait);
    while (!CloudLink::isRunning()) {
        if (limit.hasExpired())
            return 1;
        QThread::msleep(PauseBetweenLooks);
    }
    CloudLink link(std::make_shared<vek::zarn::CloudClientCobSvNull>());
    QObject::connect(&link, &CloudLink::stateArrived, &KCoreApplication::quit);
    QTimer::singleShot(LongestWait, [] { KCoreApplication::exit(1); });
    link.run(commandLine);
    return KCoreApplication::exec();
}

} // namespace

int main(int argumentCount, char** arguments)
{
    closeOutput();
    trustTestServers();
    KCoreApplication application(argumentCount, arguments, "zarn", "Divive", "6.0.0.0");
    application.setQuitOnLastWindowClosed(false);
    const QString commandLine = application.arguments().value(1);

    CloudService service;
    if (!service.start())
        return commandLine.isEmpty() ? 0 : forwardCommand(commandLine);
    if (!commandLine.isEmpty())
        service.runFirst(commandLine);
    // This process runs longer than others, so it requests the plug-in channel for all programs.
    KPluginChannelManager channel;
    if (krt::kcmc::support("PluginChannelV2Protocol") && channel.init())
        channel.allowRequesting();
    return KCoreApplication::exec();
}
