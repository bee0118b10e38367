#pragma once

#include "platform/Export.h"

#include <QByteArray>
#include <QString>

namespace platform {

// What the firmware tells of the machine (SMBIOS): eight bytes with the version, at 1 to 3, and the length of
// what follows, at 4 to 7, then the structures. Where only the administrator may read them, those for BIOS,
// system and board are made from what the system tells everybody; empty where it tells nothing. The folder
// stands for the root of the system's files.
CORVANE_TEST_EXPORT QByteArray firmwareTable(const QString& root = QString());

} // namespace platform
