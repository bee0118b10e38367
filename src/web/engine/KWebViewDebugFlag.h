#pragma once

#include "platform/Export.h"

// Switches for whoever looks for faults in web views. Each is read once; changes count from the next start.
class CORVANE_EXPORT KWebViewDebugFlag
{
public:
    static bool IsAllowDisableGpuCompositing();
    static bool IsDisableGpuMode();
    static bool IsDisableWebSecurity();
    static bool IsDisablePdf();
    // Whether pages can be opened in the developer tools.
    static bool IsEnableWebDebug();
    // Whether the log tells how long page calls take.
    static bool IsEnableRecordJsapiPerf();
    // Whether pages with a bad certificate load; the first one only beside the developer tools.
    static bool IsIgnoreSSLError();
    static bool IsQuillBrowserIgnoreSSLError();
};
