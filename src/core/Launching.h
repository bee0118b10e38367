#pragma once

#include "platform/Export.h"

#include <QDateTime>
#include <QStringList>
#include <QVector>

// Starting programs, opening what people click on, and questions about processes. Callable from any thread;
// what is started outlives this process.
namespace corvane {

// Opens a file, or starts it when it is a program: the verb "runas" starts it with administrator rights,
// after asking the user. Nothing that others could have changed is started.
CORVANE_EXPORT void startProcess(const QString& file, const QString& verb, const QString& parameters);
// Starts a program with a line of arguments, which is split at blanks outside double quotes.
CORVANE_EXPORT void startProcess(const QString& program, const QString& arguments);

struct LaunchOptions
{
    enum Mode : qint32 { Direct = 0, DirectToo = 1, ByProtocol = 2 };
    qint32 mode = Direct;
};

// Hands a command line to the suite's compact launcher: as its arguments, or inside a signed address. False
// when the launcher isn't installed; a direct start may still fail later.
CORVANE_EXPORT bool launchCommand(const QString& command, const LaunchOptions& options);
// The argument in double quotes, as it has to stand in a command line.
QString quotedArgument(QString argument);
// One command line out of a list; arguments with blanks are put in double quotes unless they have one at an
// end.
CORVANE_EXPORT QString joinCommandLineParam(const QStringList& arguments);

// Opens a web or mail address; false for every other kind.
CORVANE_EXPORT bool gotoUri(const QString& url);
// Shows a folder in the file manager, with select the folder around the path.
CORVANE_EXPORT bool openFilePath(const QString& path, bool select);

CORVANE_EXPORT bool isProcessRunning(quint32 processId);
// Of all processes whose program file has exactly this name.
CORVANE_EXPORT QVector<quint32> getProcessIDByName(const QString& name);
CORVANE_EXPORT bool hasAdminPrivileges();
CORVANE_EXPORT QDateTime getCurProcessStartDateTime();
// Returns the window that a window belongs to, such as a dialog's parent. Returns 0 if it has none or the
// window system doesn't say.
CORVANE_EXPORT qint64 getOriginOwnerWindow(qint64 window);

} // namespace corvane
