#pragma once

#include "runtime/MavLogInterface.h"

// The functions of the suite's log library, which is loaded when first needed. A function is null if the
// library or the function isn't available. The library stays loaded until the process has ended, because
// other threads may still write.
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
