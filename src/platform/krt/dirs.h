#pragma once

#include "platform/Export.h"

#include <QString>

// The suite's folders. They are found relative to the library, so the installation can be moved. Paths don't
// end with a separator.
namespace krt::dirs {

// Returns the folder of the running program.
CORVANE_EXPORT QString app();
// Returns the folder of the suite's libraries, or the path of subPath in it. Sets `exists` to whether the
// result exists.
CORVANE_EXPORT QString frameworks(const QString& subPath = QString(), bool* exists = nullptr);
// Returns the folder of skins, translations and the product file, or the path of subPath in it. Sets `exists`
// to whether the result exists.
CORVANE_EXPORT QString resources(const QString& subPath = QString(), bool* exists = nullptr);
// Returns the folder with the resources of a language, such as "de_DE", or an empty string if the language
// isn't installed.
CORVANE_EXPORT QString language(const QString& code);
// Returns the folder with the suite's data for the user, or for all users if allUsers is true. It may not
// exist yet: create it with QDir().mkpath() before you store a file in it.
CORVANE_EXPORT QString diviveData(bool allUsers = false);
// Returns the maker's folder among the user's data.
CORVANE_EXPORT QString halvaneHome();
// Returns the suite's folder in halvaneHome().
CORVANE_EXPORT QString diviveHome();
// Returns the maker's folder for data that is only for this machine and isn't copied to the user's other
// machines.
CORVANE_EXPORT QString localHalvaneHome();
// Returns the folder for all programs' data that is only for this machine.
CORVANE_EXPORT QString localData();
// Returns a folder of downloaded plug-ins. `kind` is "pool" for the plug-ins, "data" for their data, or
// "list" for the lists of plug-ins.
CORVANE_EXPORT QString addons(const QString& kind);
// Returns whether a file can have this path. An empty path is valid, too.
CORVANE_EXPORT bool isValidPath(const QString& path);
// Returns whether the path is in the suite's installation, where nothing may be downloaded. Resolves links
// and "..".
CORVANE_EXPORT bool inBlackDownloadDir(const QString& path);
// Returns whether the path is in the folder of downloaded plug-ins. Resolves links and "..".
CORVANE_EXPORT bool inPluginDownloadDir(const QString& path);
// Returns whether the path is in a folder with downloaded pages and their scripts.
CORVANE_EXPORT bool inJsAddonsDir(const QString& path);
// Returns whether a file with this path is run automatically or grants access. These are files that desktops
// and shells run at the start, desktop entries, and keys for logging in.
CORVANE_EXPORT bool runsByItself(const QString& path);
// Returns whether the file's name shows that desktops don't run the file when it is opened.
CORVANE_EXPORT bool isFileFormatSafe(const QString& path);
// Returns the folder of the program that starts the suite.
CORVANE_EXPORT QString launchPath();
// Returns the path of the program that starts the suite, or an empty string if it isn't installed.
CORVANE_EXPORT QString launchExePath();
// Returns the path of the small program that opens documents in running programs, or an empty string if it
// isn't installed.
CORVANE_EXPORT QString compactLaunchExePath();
// Returns the path of the program that works for the suite in the background, or an empty string if it isn't
// installed.
CORVANE_EXPORT QString backgroundHostExePath();
// Returns the path of the program that updates the suite, or an empty string if it isn't installed.
CORVANE_EXPORT QString updaterExePath();
// Returns the folder among the user's data through which the installer and the suite's programs exchange
// information.
CORVANE_EXPORT QString utility();
// Returns the separator between the parts of a path.
CORVANE_EXPORT QChar separator();

} // namespace krt::dirs
