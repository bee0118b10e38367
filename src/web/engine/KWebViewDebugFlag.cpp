#include "web/engine/KWebViewDebugFlag.h"

#include "core/KCCPluginsSettings.h"
#include "platform/krt/kcmc.h"
#include "platform/krt/settings.h"

namespace {

bool pluginSetting(const char* key, bool defaultValue)
{
    return krt::KPluginsSettings().value(key, defaultValue).toBool();
}

bool officeSpaceSetting(const char* key)
{
    KCCPluginsSettings settings;
    settings.beginGroup("officespace");
    return settings.value(key, false).toBool();
}

bool ignoresCertificateErrors()
{
    return krt::kcmc::support("HttpsSecurityBypass") || pluginSetting("kcef/IgnorSSLError", false);
}

} // namespace

bool KWebViewDebugFlag::IsAllowDisableGpuCompositing()
{
    static const bool isAllowed = pluginSetting("AllowDisableGpuCompositing", true);
    return isAllowed;
}

bool KWebViewDebugFlag::IsDisableGpuMode()
{
    static const bool isDisabled = pluginSetting("kcef/DisableGpu", false);
    return isDisabled;
}

bool KWebViewDebugFlag::IsDisableWebSecurity()
{
    static const bool isDisabled = pluginSetting("kcef/DisableWS", false);
    return isDisabled;
}

bool KWebViewDebugFlag::IsDisablePdf()
{
    static const bool isDisabled = !krt::kcmc::support("CefPdfExtensionDefault");
    return isDisabled;
}

bool KWebViewDebugFlag::IsEnableWebDebug()
{
    static const bool isEnabled = officeSpaceSetting("WebDebugger");
    return isEnabled;
}

bool KWebViewDebugFlag::IsEnableRecordJsapiPerf()
{
    static const bool isEnabled = officeSpaceSetting("recordjsapiperf");
    return isEnabled;
}

bool KWebViewDebugFlag::IsIgnoreSSLError()
{
    static const bool isIgnored = IsEnableWebDebug() && ignoresCertificateErrors();
    return isIgnored;
}

bool KWebViewDebugFlag::IsQuillBrowserIgnoreSSLError()
{
    static const bool isIgnored = ignoresCertificateErrors();
    return isIgnored;
}
