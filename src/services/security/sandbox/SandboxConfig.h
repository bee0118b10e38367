#pragma once

#include "platform/Export.h"
#include "services/security/sandbox/SandboxInterface.h"

#include <QStringList>
#include <QVariant>

#include <array>
#include <functional>
#include <optional>

class KTesselData;

// The sandbox's settings: whether programs run in it, and what it does.
struct SandboxConfig
{
    bool enable = true;
    bool regHook = false;
    bool memoryHook = false;
    bool peCheckIntercept = true;
    bool disableFileCheckIntercept = false;
    bool disableProcessCheckIntercept = false;
    bool disableComCheckIntercept = true;
    bool selfStackCapture = false;
    bool newFileSuffixCheckIntercept = false;
    bool newProcessBlackListIntercept = false;
    bool collectMoreModuleInfo = false;
    bool writeFileNameWithAdsData = true;
    // Whether the sandbox is active in the cloud service.
    bool cloudsvrIntercept = false;
    // Whether the sandbox is active in programs besides the main ones.
    bool coreapplicationIntercept = false;
    // Whether the sandbox is active in "mavmisc".
    bool mavmiscIntercept = false;
    bool virtualFunctionHook = false;
    bool wmiCreateProcessIntercept = false;

    QStringList appList{"vek", "vorn", "plix", "pdf", "ofd", "vekoffice"}; // programs that run in the sandbox
    QStringList blackProcessList;
    QStringList peCheckWhiteList;

    qint32 pinned = 0; // if not 0, the stored settings are never changed
    qint32 value5 = 0; // stored, but not used here
    qint32 value6 = 0; // stored, but not used here
    qint64 value7 = 0; // stored, but not used here
};

CORVANE_EXPORT bool operator==(const SandboxConfig& first, const SandboxConfig& second);

namespace corvane {

// A switch of the sandbox, with its names in each source of settings.
struct SandboxSwitch
{
    bool SandboxConfig::*field;
    int index;              // the switch's place in the stored configuration
    const char* productKey; // in [Value/Sandbox]
    bool isOpposite;        // whether the product's value has the opposite meaning
    const char* onlineKey;
    const char* remoteKey;
    int flag; // the switch's bit in SandboxExecArgs
};
struct SandboxList
{
    QStringList SandboxConfig::*field;
    int index;
    const char* productKey;
    const char* onlineAndRemoteKey;
};
// All switches except "enable".
extern const std::array<SandboxSwitch, 16> SandboxSwitches;
extern const std::array<SandboxList, 3> SandboxLists;

// Reads the settings in the product file. The numbers have their default values.
SandboxConfig readOemSandboxConfig();
// Returns the settings for the sandbox in the given program.
CORVANE_EXPORT SandboxExecArgs buildExecArgs(const SandboxConfig& configuration, const QString& application);

// Returns the value of an online parameter, or an invalid value if there is none.
using OnlineParameter = std::function<QVariant(const char* key)>;
// Returns stored settings with the changes in the online parameters, or nothing if there are no parameters at
// all, for example before they have first been downloaded.
CORVANE_TEST_EXPORT std::optional<SandboxConfig> withOnlineParameters(const SandboxConfig& kept,
                                                                      const OnlineParameter& parameter);
SandboxConfig withRemoteConfig(const SandboxConfig& kept, const KTesselData& module);

} // namespace corvane
