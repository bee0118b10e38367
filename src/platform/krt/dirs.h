#pragma once

#include "platform/Export.h"

#include <QString>

// The suite's folders, found relative to the library, so that a moved installation still works. No path ends
// with a separator.
namespace krt::dirs {

// The folder of the running program.
CORVANE_EXPORT QString app();
// The folder of the suite's libraries, or the path of something in it. The second argument receives whether
// it exists.
CORVANE_EXPORT QString frameworks(const QString& subPath = QString(), bool* exists = nullptr);
// The folder of skins, translations and the product file, or the path of something in it.
CORVANE_EXPORT QString resources(const QString& subPath = QString(), bool* exists = nullptr);
// The resources of one language ("de_DE"); empty when the language isn't installed.
CORVANE_EXPORT QString language(const QString& code);
// Where the suite keeps the user's data, or with true what all users share.
CORVANE_EXPORT QString diviveData(bool allUsers = false);
// The maker's folder among the user's data, and the suite's settings files in it.
CORVANE_EXPORT QString halvaneHome();
CORVANE_EXPORT QString diviveHome();
// The same for what belongs to this machine only and isn't taken along by users that roam.
CORVANE_EXPORT QString localHalvaneHome();
CORVANE_EXPORT QString localData();
// Where downloaded plug-ins are kept ("pool"), their data ("data") and what lists them ("list").
CORVANE_EXPORT QString addons(const QString& kind);
// Whether a file can have the path at all, or it is empty.
CORVANE_EXPORT bool isValidPath(const QString& path);
// Whether the path lies where the suite is installed, so that nothing may be downloaded to it.
CORVANE_EXPORT bool inBlackDownloadDir(const QString& path);
// Whether the path lies in the pool of downloaded plug-ins. In both, links and ".." lead where they really
// lead.
CORVANE_EXPORT bool inPluginDownloadDir(const QString& path);
// Whether the path lies among what downloaded pages and their scripts are loaded from.
CORVANE_EXPORT bool inJsAddonsDir(const QString& path);
// Whether what is written there runs by itself or lets somebody in: what desktops and shells start, entries
// for programs, keys for logging in.
CORVANE_EXPORT bool runsByItself(const QString& path);
// Whether the name is of none of the files that desktops run when they are opened.
CORVANE_EXPORT bool isFileFormatSafe(const QString& path);
// The folder of the program that starts the suite.
CORVANE_EXPORT QString launchPath();
// The program that starts the suite's shell; empty when it isn't installed.
CORVANE_EXPORT QString launchExePath();
// The small program that opens documents in running programs; empty when it isn't installed.
CORVANE_EXPORT QString compactLaunchExePath();
// The program that does the suite's work in the background, and the one that updates the suite; empty when it
// isn't installed.
CORVANE_EXPORT QString backgroundHostExePath();
CORVANE_EXPORT QString updaterExePath();
// What the installer and the suite's programs tell each other, among the user's data.
CORVANE_EXPORT QString utility();
// Between the parts of a path.
CORVANE_EXPORT QChar separator();

} // namespace krt::dirs
