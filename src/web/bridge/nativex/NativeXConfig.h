#pragma once

#include "platform/Export.h"

#include <QString>

#include <optional>

// The configuration of a native library for pages, as its installer has stored it.
struct NativeXConfig
{
    QString path;
    // Whether the library runs in the page's program instead of in the host process.
    bool isInProcess = false;
    // Whether the library has crashed its process before.
    bool hasCrashed = false;
};

// Returns the configuration of an object. Ignores a folder and an extension in `name`. If the object is
// unknown or its library isn't safe to load, returns nothing.
CORVANE_EXPORT std::optional<NativeXConfig> readNativeXConfig(const QString& name);
// Removes the note that the object's library has crashed, so that it can be loaded again.
void forgetNativeXCrash(const QString& name);
// Returns the path of the file in which the host process notes each library that has crashed it, one path
// per line.
CORVANE_EXPORT QString nativeXCrashFile();
