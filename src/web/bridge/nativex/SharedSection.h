#pragma once

#include <QString>

#include <memory>

namespace platform {
class SharedMemory;
}

// What a value whose kind is one of KJSVariant's sections points to: shared memory that other processes open
// by its name.
struct SharedSection
{
    QString name;
    bool isOnDisk = false;
    std::shared_ptr<platform::SharedMemory> memory;
};
