#pragma once

#include "platform/Export.h"

#include <QString>

namespace krt::info {

// Returns the product's version, whose parts are separated by ".". It is the one that the program has set,
// else that of the product file.
CORVANE_EXPORT QString version();
CORVANE_EXPORT void setVersion(const QString& version);
// Returns a negative number if the first version is older than the second, 0 if they are equal, else a
// positive number. Parts are compared as numbers. Missing parts are 0.
CORVANE_EXPORT int versionCompare(const QString& first, const QString& second);
// Returns the ID of the build that has created this library. It has 13 characters at most.
CORVANE_EXPORT QString buildId();
// Returns whether the suite is installed in the user's home folder, for this user only.
CORVANE_EXPORT bool isInstallPerUser();
// Returns the processor architecture, for example "x86_64".
CORVANE_EXPORT QString osArch();
// Returns the system's name for programs, for example "linux".
CORVANE_EXPORT QString osName();
// Returns the system's name for users, for example "Debian GNU/Linux 12 (bookworm)".
CORVANE_EXPORT QString osNameTemporary();

// The platform's name in folders, addresses and lists of downloaded components. Servers and lists use the
// same name for all systems.
constexpr char PlatformTag[] = "win-x64";

} // namespace krt::info
