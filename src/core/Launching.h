#pragma once

#include "platform/Export.h"

#include <QDateTime>
#include <QStringList>
#include <QVector>

// Functions that start programs, open files and addresses, and provide information about processes.
// Thread-safe. Started programs continue after this process has ended.
namespace corvane {

// Opens a file or starts a program. With the verb "runas", starts it with administrator rights after asking
// the user. Doesn't start programs that other users could have changed.
CORVANE_EXPORT void startProcess(const QString& file, const QString& verb, const QString& parameters);
// Starts a program with `arguments`, which are separated by spaces outside double quotes.
CORVANE_EXPORT void startProcess(const QString& program, const QString& arguments);

struct LaunchOptions
{
    enum Mode : qint32 { Direct = 0, DirectToo = 1, ByProtocol = 2 };
    qint32 mode = Direct;
};

// Passes a command line to the suite's compact launcher, as arguments or in a signed address. Returns false
// if the launcher isn't installed. Even if it returns true, starting can fail later.
CORVANE_EXPORT bool launchCommand(const QString& command, const LaunchOptions& options);
// Returns the argument in double quotes for a command line.
QString quotedArgument(QString argument);
// Joins arguments to a command line. Adds double quotes to those with spaces, unless they already begin or
// end with one.
CORVANE_EXPORT QString joinCommandLineParam(const QStringList& arguments);

// Opens a web or e-mail address. Returns false for all other addresses.
CORVANE_EXPORT bool gotoUri(const QString& url);
// Shows a folder in the file manager. If `select` is set, shows the folder that contains `path`.
CORVANE_EXPORT bool openFilePath(const QString& path, bool select);

CORVANE_EXPORT bool isProcessRunning(quint32 processId);
// Returns the IDs of all processes whose program file has exactly this name.
CORVANE_EXPORT QVector<quint32> getProcessIDByName(const QString& name);
CORVANE_EXPORT bool hasAdminPrivileges();
CORVANE_EXPORT QDateTime getCurProcessStartDateTime();
// Returns the window that a window belongs to, such as a dialog's parent. Returns 0 if there is none or it is
// unknown.
CORVANE_EXPORT qint64 getOriginOwnerWindow(qint64 window);

} // namespace corvane
