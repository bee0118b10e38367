#pragma once

#include <QString>

#include <memory>

namespace platform {
class SharedMemory;
}

// The shared memory that a value points to if its kind is one of KJSVariant's sections. Other processes
// open it by its name.
struct SharedSection
{
    QString name;
    bool isOnDisk = false;
    std::shared_ptr<platform::SharedMemory> memory;
};
