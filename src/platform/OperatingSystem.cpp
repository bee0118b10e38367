/*
 * Describes the running system once, on the first call, and returns the same object from then on.
 */
#include "platform/OperatingSystem.h"

#include <QSysInfo>
#include <QVersionNumber>

namespace platform {

const OperatingSystem& operatingSystem()
{
    static const OperatingSystem system = [] {
        // Parsing stops at the first part that isn't a number: "6.1.0-13-amd64" gives "6.1".
        const QVersionNumber version = QVersionNumber::fromString(QSysInfo::kernelVersion());
        return OperatingSystem{QSysInfo::kernelType(),
                               QString("%1.%2").arg(version.majorVersion()).arg(version.minorVersion()),
                               QSysInfo::currentCpuArchitecture()};
    }();
    return system;
}

} // namespace platform
