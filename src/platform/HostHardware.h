#pragma once

#include "platform/Export.h"

#include <QString>
#include <QVector>

namespace platform {

struct GraphicsAdapter
{
    QString name;
    QString driver;     // with its version
    quint64 memory = 0; // bytes of its own; 0 when the driver doesn't tell
};

struct MemoryModule
{
    QString type;  // such as "DDR4"; empty when the machine doesn't tell
    int speed = 0; // megatransfers per second; 0 when the machine doesn't tell
};

struct MemoryState
{
    quint64 total = 0;     // bytes
    quint64 available = 0; // to programs, without making others slower
};

// What people want to know of the machine's parts. The system's files are read at each question; that takes
// too long for the thread of the windows.
class CORVANE_TEST_EXPORT HostHardware
{
public:
    // The folder stands for the root of the system's files.
    explicit HostHardware(const QString& root = QString());

    // Maker and model; empty where the machine doesn't tell.
    QString mainBoard() const;
    // The highest speed of the first processor in MHz; 0 when the system doesn't tell.
    int processorSpeed() const;
    QVector<GraphicsAdapter> graphicsAdapters() const;
    MemoryState memory() const;
    // Returns those that are plugged in. Empty where the machine doesn't tell.
    QVector<MemoryModule> memoryModules() const;
    // Whether the machine itself can run on a battery; those of mice and keyboards don't count.
    bool hasBattery() const;

private:
    GraphicsAdapter graphicsAdapter(const QString& slot) const;

    const QString m_root;
};

} // namespace platform
