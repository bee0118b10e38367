#pragma once

#include "platform/Export.h"

#include <QHash>
#include <QStringList>

// What the suite's programs say of themselves in their reports. May be called from any thread.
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

// How many windows the user has opened. The first call in a process decides whose are counted: those of the
// shell or those of the other programs.
CORVANE_EXPORT unsigned GetAppSEWindowCount(bool isShell);
// In milliseconds since 1970; the first call's time counts.
CORVANE_EXPORT qint64 InitAppStartTime();

// For reports of a program's start and end; false for programs that make none.
CORVANE_EXPORT bool getInfoCollectAppSEDW(QHash<QString, QString>& values, bool isStart,
                                          const QString& applicationName);
// For reports of what somebody did with a part of a program; the version of the plug-in that it belongs to is
// known on the GUI thread only. The first form answers false, and adds nothing, when nothing is collected.
CORVANE_EXPORT bool getInfoCollectVarArgsDW2(QHash<QString, QString>& values, const QString& workboard,
                                             const QString& source, const QString& sendType,
                                             const QString& pluginName);
CORVANE_EXPORT void getInfoCollectVarArgsDW(QHash<QString, QString>& values, const QString& workboard,
                                            const QString& source, const QString& sendType,
                                            const QString& pluginName);
// Version, language, system, program and industry, for reports of functions.
CORVANE_EXPORT QStringList getInfoCollectVarArgsForFunc(const QString& applicationName);

} // namespace KDcInfoCDetail

namespace reportarguments {

// The product's own identifier where it reports one, else the number of its kind of version.
QString versionType();
int versionTypeNumber();

} // namespace reportarguments
