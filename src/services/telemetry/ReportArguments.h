#pragma once

#include "platform/Export.h"

#include <QHash>
#include <QStringList>

// The facts about programs that their reports contain. Thread-safe.
namespace KDcInfoCDetail {

enum AppType {
    UnknownApp = -1,
    VekApp = 0,
    PlixApp = 1,
    VornApp = 2,
    PdfApp = 3,
    CloudServiceApp = 4,
    ZarnApp = 4,
    ShellApp = 5,
    ZarnBesideCloudServiceApp = 8
};
CORVANE_EXPORT AppType appNameToAppType(const QString& applicationName);

// Returns how many windows the user has opened. The first call in a process determines which windows are
// counted: those of the shell, or those of the other programs.
CORVANE_EXPORT unsigned GetAppSEWindowCount(bool isShell);
// Returns the time of the first call in milliseconds since 1970.
CORVANE_EXPORT qint64 InitAppStartTime();

// Adds the values for the report about a program's start or end. Returns false if the program sends no such
// reports.
CORVANE_EXPORT bool getInfoCollectAppSEDW(QHash<QString, QString>& values, bool isStart,
                                          const QString& applicationName);
// Adds the values for a report about the use of a component. The plug-in's version is added on the GUI thread
// only. If usage reports are disabled, returns false and adds nothing.
CORVANE_EXPORT bool getInfoCollectVarArgsDW2(QHash<QString, QString>& values, const QString& workboard,
                                             const QString& source, const QString& sendType,
                                             const QString& pluginName);
// Adds the values for a report about the use of a component, even if usage reports are disabled. The
// plug-in's version is added on the GUI thread only.
CORVANE_EXPORT void getInfoCollectVarArgsDW(QHash<QString, QString>& values, const QString& workboard,
                                            const QString& source, const QString& sendType,
                                            const QString& pluginName);
// Returns version, language, system, program and industry, for reports about functions.
CORVANE_EXPORT QStringList getInfoCollectVarArgsForFunc(const QString& applicationName);

} // namespace KDcInfoCDetail

namespace reportarguments {

// Returns the product's ID if its reports use one, or else the number of its edition.
QString versionType();
int versionTypeNumber();

} // namespace reportarguments
