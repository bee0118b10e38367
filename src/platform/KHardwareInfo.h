#pragma once

#include "platform/Export.h"

#include <QString>

// The machine's memory and processor, read once and kept. The process has one.
class CORVANE_EXPORT KHardwareInfo
{
public:
    static KHardwareInfo* instance();

    // Physical memory divided by 1024 as often as the unit says: 3 is GiB.
    double totalMemory(unsigned unit) const;
    // What was free when the memory was first asked for.
    double availableMemory(unsigned unit) const;

    QString cpuName() const;
    // In MHz; 0 when the system doesn't tell.
    int cpuFrequency() const;
    // 0 when the system doesn't tell.
    unsigned cpuLogicalCores() const;

private:
    KHardwareInfo() = default;
};
