#include "platform/Enclosure.h"

#include "platform/SystemFiles.h"

namespace platform {

int enclosureType(const QString& root)
{
    return systemFile(root + "/sys/class/dmi/id/chassis_type").toInt();
}

} // namespace platform
