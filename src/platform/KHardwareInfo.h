#pragma once

#include "platform/Export.h"

#include <QString>

// The machine's memory and processor. The values are read once. Each process has one object.
class CORVANE_EXPORT KHardwareInfo
{
public:
    static KHardwareInfo* instance();

    // Returns the physical memory. `unit` is 0 for bytes, 1 for KiB, 2 for MiB and 3 for GiB.
    double totalMemory(unsigned unit) const;
    // Returns the memory that was available when this function or totalMemory() was first called. For `unit`,
    // see totalMemory().
    double availableMemory(unsigned unit) const;

    QString cpuName() const;
    // Returns the processor's speed in MHz, or 0 if it is unknown.
    int cpuFrequency() const;
    // Returns the number of logical cores, or 0 if it is unknown.
    unsigned cpuLogicalCores() const;

private:
    KHardwareInfo() = default;
};
