#include "services/security/sandbox/SandboxConfig.h"

#include "platform/krt/kcmc.h"
#include "services/remoteconfig/KTesselData.h"

#include <algorithm>

namespace corvane {

using Config = SandboxConfig;

const std::array<SandboxSwitch, 16> SandboxSwitches = {{
    {&Config::regHook, 1, "reghook", false, "is_hook_regedit", "enable_reg_hook", SandboxRegHook},
    {&Config::peCheckIntercept, 2, "peCheckIntercept", false, "is_hook_pe_check", "enable_pe_check_intercept",
     SandboxPeCheck},
    {&Config::disableFileCheckIntercept, 3, "fileCheckIntercept", true, "is_disable_hook_filesystem",
     "disable_file_check_intercept", SandboxNoFileCheck},
    {&Config::disableProcessCheckIntercept, 4, "processCheckIntercept", true, "is_disable_hook_process",
     "disable_process_check_intercept", SandboxNoProcessCheck},
    {&Config::mavmiscIntercept, 13, "mavmiscIntercept", false, "is_hook_mavmisc", "enable_mavmisc_intercept",
     0},
    {&Config::coreapplicationIntercept, 12, "coreapplicationIntercept", false, "is_hook_inherit_coreapp",
     "enable_coreapplication_intercept", 0},
    {&Config::cloudsvrIntercept, 11, "cloudsvrIntercept", false, "is_hook_cloudsvr_app",
     "enable_cloudsvr_intercept", 0},
    {&Config::disableComCheckIntercept, 9, "comCheckIntercept", true, "is_disable_hook_com",
     "disable_com_check_intercept", SandboxNoComCheck},
    {&Config::newFileSuffixCheckIntercept, 18, "newFileSuffixCheckIntercept", false,
     "is_enable_new_file_suffix_check", "enable_new_file_suffix_check_intercept", SandboxNewFileSuffixCheck},
    {&Config::newProcessBlackListIntercept, 19, "enableNewProcessBlackListIntercept", false,
     "is_enable_newprocess_blacklist_intercept", "enable_new_process_black_list_intercept",
     SandboxProcessBlackList},
    {&Config::virtualFunctionHook, 16, "virtualFunctionHook", false, "is_enable_virtual_function_hook",
     "enable_virtual_function_hook", SandboxVirtualFunctionHook},
    {&Config::wmiCreateProcessIntercept, 17, "wmiCreateProcessIntercept", false,
     "is_enable_wmi_create_process_check", "enable_wmi_create_process_intercept",
     SandboxWmiCreateProcessCheck},
    {&Config::selfStackCapture, 23, "selfStackCapture", false, "is_enable_self_stack_capture",
     "enable_self_stack_capture", SandboxSelfStackCapture},
    {&Config::memoryHook, 24, "writeMemoryHook", false, "is_hook_writememory", "enable_memory_hook",
     SandboxMemoryHook},
    {&Config::collectMoreModuleInfo, 25, "collectMoreModuleInfo", false, "is_enable_collect_more_moduleinfo",
     "enable_collect_more_moduleinfo", 0},
    {&Config::writeFileNameWithAdsData, 26, "writeFileNameWithAdsData", false,
     "is_enable_write_file_name_with_ads_data", "enable_write_file_name_with_ads_data",
     SandboxFileNameWithAdsData},
}};

const std::array<SandboxList, 3> SandboxLists = {{
    {&Config::appList, 20, "appList", "enable_app_list"},
    {&Config::blackProcessList, 21, "blackProcessList", "black_process_list"},
    {&Config::peCheckWhiteList, 22, "peCheckWhiteList", "pecheck_whitelist"},
}};

namespace {

QStringList splitList(const QString& text)
{
    return text.isEmpty() ? QStringList() : text.split(',');
}

// The switches that are on in programs in which the sandbox does nothing. They disable checks.
constexpr bool Config::*SwitchedOnWithoutSandbox[] = {
    &Config::disableFileCheckIntercept, &Config::disableProcessCheckIntercept,
    &Config::disableComCheckIntercept, &Config::writeFileNameWithAdsData};
constexpr bool Config::*UntouchedWithoutSandbox[] = {&Config::virtualFunctionHook,
                                                     &Config::wmiCreateProcessIntercept};

template<typename Fields>
bool contains(const Fields& fields, bool Config::*field)
{
    return std::find(std::begin(fields), std::end(fields), field) != std::end(fields);
}

bool isRestricted(const Config& configuration, const QString& application)
{
    static const QStringList mainPrograms = Config().appList;
    if (application == "mavmisc")
        return !configuration.mavmiscIntercept;
    if (application == "zarn")
        return !configuration.cloudsvrIntercept;
    return !mainPrograms.contains(application) && !configuration.coreapplicationIntercept;
}

} // namespace

Config readOemSandboxConfig()
{
    Config configuration;
    configuration.enable = krt::kcmc::support("Sandbox");
    for (const SandboxSwitch& entry : SandboxSwitches)
        configuration.*entry.field = krt::kcmc::boolValue("Sandbox", entry.productKey) != entry.isOpposite;
    for (const SandboxList& entry : SandboxLists)
        configuration.*entry.field = splitList(krt::kcmc::value("Sandbox", entry.productKey));
    return configuration;
}

SandboxExecArgs buildExecArgs(const Config& configuration, const QString& application)
{
    SandboxExecArgs arguments;
    if (isRestricted(configuration, application)) {
        for (const SandboxSwitch& entry : SandboxSwitches)
            arguments.flags |= contains(SwitchedOnWithoutSandbox, entry.field) ? entry.flag : 0;
        return arguments;
    }
    for (const SandboxSwitch& entry : SandboxSwitches)
        arguments.flags |= configuration.*entry.field ? entry.flag : 0;
    arguments.blackProcessList = configuration.blackProcessList;
    arguments.peCheckWhiteList = configuration.peCheckWhiteList;
    return arguments;
}

std::optional<Config> withOnlineParameters(const Config& kept, const OnlineParameter& parameter)
{
    Config configuration = kept;
    const QVariant isEnabled = parameter("is_enable_sandbox");
    bool isAnyThere = isEnabled.isValid();
    configuration.enable = isEnabled.toBool();
    for (const SandboxSwitch& entry : SandboxSwitches) {
        const QVariant value = parameter(entry.onlineKey);
        isAnyThere |= value.isValid();
        if (configuration.enable)
            configuration.*entry.field = value.toBool();
        else if (!contains(UntouchedWithoutSandbox, entry.field))
            configuration.*entry.field = contains(SwitchedOnWithoutSandbox, entry.field);
    }
    for (const SandboxList& entry : SandboxLists) {
        const QVariant value = parameter(entry.onlineAndRemoteKey);
        isAnyThere |= value.isValid();
        const QStringList list = splitList(value.toString());
        if (configuration.enable && !list.isEmpty())
            configuration.*entry.field = list;
    }
    return isAnyThere ? std::optional(configuration) : std::nullopt;
}

Config withRemoteConfig(const Config& kept, const KTesselData& module)
{
    Config configuration = kept;
    const auto takeSwitch = [&](bool Config::*field, const char* key) {
        const auto value = module.values().value(key);
        if (value && value->type == KTesselValue::Bool)
            configuration.*field = value->boolValue;
    };
    takeSwitch(&Config::enable, "enable");
    if (!configuration.enable)
        return configuration;
    for (const SandboxSwitch& entry : SandboxSwitches)
        takeSwitch(entry.field, entry.remoteKey);
    for (const SandboxList& entry : SandboxLists) {
        const auto value = module.values().value(entry.onlineAndRemoteKey);
        if (value && value->type == KTesselValue::String)
            configuration.*entry.field = splitList(value->stringValue);
    }
    return configuration;
}

} // namespace corvane

bool operator==(const SandboxConfig& first, const SandboxConfig& second)
{
    const auto isSame = [&](const auto& entry) { return first.*entry.field == second.*entry.field; };
    return first.enable == second.enable &&
           std::all_of(corvane::SandboxSwitches.begin(), corvane::SandboxSwitches.end(), isSame) &&
           std::all_of(corvane::SandboxLists.begin(), corvane::SandboxLists.end(), isSame) &&
           first.pinned == second.pinned && first.value5 == second.value5 && first.value6 == second.value6 &&
           first.value7 == second.value7;
}
