#pragma once

#include "platform/Export.h"

#include <QString>

namespace krt::info {

// The product's version, its parts separated by "."; the one that the program gave, else the product file's.
CORVANE_EXPORT QString version();
CORVANE_EXPORT void setVersion(const QString& version);
// Below, at or above 0 when the first version is older than the second, the same or newer. Parts are numbers,
// and missing ones are 0.
CORVANE_EXPORT int versionCompare(const QString& first, const QString& second);
// Names the build that made this library; at most 13 characters.
CORVANE_EXPORT QString buildId();
// Whether the suite lies below the user's home folder, for this user alone.
CORVANE_EXPORT bool isInstallPerUser();
// The processor architecture: "x86_64".
CORVANE_EXPORT QString osArch();
// The system's name for programs: "linux".
CORVANE_EXPORT QString osName();
// The system's name for people: "Debian GNU/Linux 12 (bookworm)".
CORVANE_EXPORT QString osNameTemporary();

// What folders, addresses and lists of downloaded parts are called by. Servers and lists of all systems share
// it.
constexpr char PlatformTag[] = "win-x64";

} // namespace krt::info
