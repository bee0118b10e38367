#pragma once

#include "runtime/MavLogInterface.h"

// The entry points of the suite's log library, which is searched and loaded once a process, on first use.
// Each is null when the library is missing or does not export it. The library stays loaded until the process
// is gone, because other threads may still write while it ends.
struct KxLogLibrary
{
    static const KxLogLibrary& instance();

    decltype(&::explicitDefineLogName) explicitDefineLogName = nullptr;
    decltype(&::explicitDefineLogMode) explicitDefineLogMode = nullptr;
    decltype(&::explicitDefineLogLevel) explicitDefineLogLevel = nullptr;
    decltype(&::explicitDefineProductNameForLogPath) explicitDefineProductNameForLogPath = nullptr;
    decltype(&::getMavLogSavePath) getMavLogSavePath = nullptr;
    decltype(&::onAboutToQuit) onAboutToQuit = nullptr;
    decltype(&::canWrite) canWrite = nullptr;
    decltype(&::writeMsg) writeMsg = nullptr;
    decltype(&::writeMsgFmt) writeMsgFmt = nullptr;
    decltype(&::writeMsgFmtW) writeMsgFmtW = nullptr;

private:
    KxLogLibrary();
};
