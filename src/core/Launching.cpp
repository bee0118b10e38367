#include "core/Launching.h"

#include "platform/Processes.h"
#include "platform/krt/ksafe.h"

#include <QDesktopServices>
#include <QUrl>

namespace corvane {

QString joinCommandLineParam(const QStringList& arguments)
{
    QStringList quoted;
    for (const QString& argument : arguments) {
        const bool needsQuotes =
            argument.contains(' ') && !argument.startsWith('"') && !argument.endsWith('"');
        quoted << (needsQuotes ? '"' + argument + '"' : argument);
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

qint64 getOriginOwnerWindow(qint64)
{
    return 0;
}

} // namespace corvane
