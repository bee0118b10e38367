#pragma once

#include "platform/Export.h"

#include <QDateTime>
#include <QStringList>
#include <QVector>

// Starting programs, opening what people click on, and questions about processes. Callable from any thread;
// what is started outlives this process.
namespace corvane {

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
// Windows have no owners that could be asked for here: always 0.
CORVANE_EXPORT qint64 getOriginOwnerWindow(qint64 window);

} // namespace corvane
