#pragma once

#include "platform/Export.h"

// Switches for finding faults in web views. Each is read once, so changes apply after a restart.
class CORVANE_EXPORT KWebViewDebugFlag
{
public:
    static bool IsAllowDisableGpuCompositing();
    static bool IsDisableGpuMode();
    static bool IsDisableWebSecurity();
    static bool IsDisablePdf();
    // Returns whether the developer tools can be opened for pages.
    static bool IsEnableWebDebug();
    // Returns whether the duration of page calls is logged.
    static bool IsEnableRecordJsapiPerf();
    // Returns whether pages with an invalid certificate are loaded while the developer tools are on.
    static bool IsIgnoreSSLError();
    // Returns whether pages with an invalid certificate are loaded, regardless of the developer tools.
    static bool IsQuillBrowserIgnoreSSLError();
};
