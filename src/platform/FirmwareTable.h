#pragma once

#include "platform/Export.h"

#include <QByteArray>
#include <QString>

namespace platform {

// Returns the firmware's SMBIOS data. It begins with eight bytes, which contain the version (bytes 1 to 3)
// and the length of the structures that follow (bytes 4 to 7). If only the administrator can read the data,
// returns structures for BIOS, system and board with the values that are available to all users, or an empty
// array if there are none. `root` is the folder that contains the system's files.
CORVANE_TEST_EXPORT QByteArray firmwareTable(const QString& root = QString());

} // namespace platform
