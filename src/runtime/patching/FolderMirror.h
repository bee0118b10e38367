#pragma once

#include "platform/Export.h"

#include <QString>

namespace patching {

// Puts a file, a link or whatever else is no folder in the place of the target at one moment: whoever opens
// the target sees the old one or the new one, and programs that run from the old one keep it. Where the disk
// allows, both names then stand for the same file, so neither may be written into, only replaced.
CORVANE_EXPORT bool placeFile(const QString& from, const QString& to);

// Makes the target hold exactly what the folder holds: what is missing or differs is placed, what the folder
// doesn't have is removed. Interrupted, it can simply run again.
bool mirrorFolder(const QString& from, const QString& to);

} // namespace patching
