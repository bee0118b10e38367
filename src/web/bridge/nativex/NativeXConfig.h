#pragma once

#include "platform/Export.h"

#include <QString>

#include <optional>

// What installers have written down about a native library for pages.
struct NativeXConfig
{
    QString path;
    // Its objects live in the program of the page, else in a process of their own.
    bool isInProcess = false;
    // It has ended its process before.
    bool hasCrashed = false;
};

// The object may be named with a folder and an extension, which don't count. Nothing when it isn't known or
// its library isn't safe to load.
CORVANE_EXPORT std::optional<NativeXConfig> readNativeXConfig(const QString& name);
// The library gets another chance.
void forgetNativeXCrash(const QString& name);
// Returns the file to which the process of native libraries adds the path of one that crashes it, as a line.
CORVANE_EXPORT QString nativeXCrashFile();
