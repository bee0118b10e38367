#pragma once

#include <QString>

namespace platform {

// What reports and requests call the system that they come from.
struct OperatingSystem
{
    QString name;         // "linux"
    QString version;      // of the kernel, two numbers: "6.1"
    QString architecture; // of the processor: "x86_64"
};

const OperatingSystem& operatingSystem();

} // namespace platform
