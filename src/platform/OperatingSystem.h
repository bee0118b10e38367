#pragma once

#include <QString>

namespace platform {

// The operating system as reports and requests name it.
struct OperatingSystem
{
    QString name;         // for example "linux"
    QString version;      // the first two numbers of the kernel's version, for example "6.1"
    QString architecture; // the processor's, for example "x86_64"
};

const OperatingSystem& operatingSystem();

} // namespace platform
