#include "desktop/KCloudLauncherHelper.h"

#include "core/Launching.h"
#include "platform/krt/dirs.h"
#include "services/cloud/KCloudBizModuleHelper.h"

#include <QFile>
#include <QRegularExpression>

namespace corvane {

KLauncherRunParam::KLauncherRunParam(const QString& command, const QStringList& arguments)
    : command(command)
    , arguments(arguments)
{}

KLauncherRunParam::KLauncherRunParam(const QStringList& arguments)
    : kind(Plain)
    , arguments(arguments)
{}

QStringList KLauncherRunParam::toArguments() const
{
    if (kind == CheckService)
        return {"CheckService"};
    if (kind == InstallService)
        return {"InstallService"};
    QStringList all;
    if (kind == Run)
        all << "Run";
    if (isAdministrator)
        all << "-User=Admin";
    if (isRepeated)
        all << "-Rep";
    if (!command.isEmpty())
        all << command;
    return all + arguments;
}

QString KLauncherRunParam::toCommandLine() const
{
    static const QRegularExpression oneArgument(R"-(\A(?:[^ \t"]+|"[^"]*(?<!\\)")\z)-");
    QStringList all = toArguments();
    for (QString& argument : all) {
        if (!oneArgument.match(argument).hasMatch())
            argument = quotedArgument(argument);
    }
    return joinCommandLineParam(all);
}

bool KCloudLauncherHelper::run(const KLauncherRunParam& parameters)
{
    const QString host = krt::dirs::backgroundHostExePath();
    if (host.isEmpty() || !QFile::exists(host))
        return false;
    KZarnIpcHelper::kipcBroadcast(parameters.toCommandLine());
    return true;
}

} // namespace corvane
