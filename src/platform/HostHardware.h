#pragma once

#include "platform/Export.h"

#include <QString>
#include <QVector>

namespace platform {

struct GraphicsAdapter
{
    QString name;
    QString driver;     // the driver's name and version
    quint64 memory = 0; // in bytes, without shared memory; 0 if unknown
};

struct MemoryModule
{
    QString type;  // for example "DDR4"; empty if unknown
    int speed = 0; // in megatransfers per second; 0 if unknown
};

struct MemoryState
{
    quint64 total = 0;     // in bytes
    quint64 available = 0; // in bytes; programs can use it without slowing others down
};

// Describes the machine's parts for the user. Each call reads the system's files, which takes too long for
// the GUI thread.
class CORVANE_TEST_EXPORT HostHardware
{
public:
    // `root` is the folder that contains the system's files.
    explicit HostHardware(const QString& root = QString());

    // Returns maker and model, or an empty string if they are unknown.
    QString mainBoard() const;
    // Returns the highest speed of the first processor in MHz, or 0 if it is unknown.
    int processorSpeed() const;
    QVector<GraphicsAdapter> graphicsAdapters() const;
    MemoryState memory() const;
    // Returns the modules that are plugged in, or an empty list if they are unknown.
    QVector<MemoryModule> memoryModules() const;
    // Returns whether the machine itself can run on a battery. Batteries of mice and keyboards are ignored.
    bool hasBattery() const;

private:
    GraphicsAdapter graphicsAdapter(const QString& slot) const;

    const QString m_root;
};

} // namespace platform
