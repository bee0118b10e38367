// The cloud service's process. Programs start it, with or without a command line. It ends soon after the last
// of them.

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

// Closes standard output. Otherwise, a program that reads the output of another one and its children would
// wait for this process.
void closeOutput()
{
    const int nothing = ::open("/dev/null", O_RDWR | O_CLOEXEC);
    for (const int output : {STDIN_FILENO, STDOUT_FILENO, STDERR_FILENO})
        ::dup2(nothing, output);
    ::close(nothing);
}

// Sends the command line to the process that was started first, as soon as that can be reached. If there is
// none, this process can't listen: starting others for the same command would never end.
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
    // Created here, because this process runs longest and can request the plug-ins of all programs.
    KPluginChannelManager channel;
    if (krt::kcmc::support("PluginChannelV2Protocol") && channel.init())
        channel.allowRequesting();
    return KCoreApplication::exec();
}
