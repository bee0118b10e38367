#pragma once

#include "platform/Export.h"
#include "services/security/sandbox/SandboxInterface.h"

#include <QStringList>
#include <QVariant>

#include <array>
#include <functional>
#include <optional>

class KTesselData;

// Whether programs run in the sandbox, and what it does there.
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
    // The sandbox does something in the cloud service, in programs besides the main ones, and in "mavmisc".
    bool cloudsvrIntercept = false;
    bool coreapplicationIntercept = false;
    bool mavmiscIntercept = false;
    bool virtualFunctionHook = false;
    bool wmiCreateProcessIntercept = false;

    QStringList appList{"vek", "vorn", "plix", "pdf", "ofd", "vekoffice"}; // who runs in it at all
    QStringList blackProcessList;
    QStringList peCheckWhiteList;

    qint32 pinned = 0; // not 0: nothing changes what is kept any more
    // Kept for others.
    qint32 value5 = 0;
    qint32 value6 = 0;
    qint64 value7 = 0;
};

CORVANE_EXPORT bool operator==(const SandboxConfig& first, const SandboxConfig& second);

namespace corvane {

// Under which name each source has a switch, and as what it is kept and handed over.
struct SandboxSwitch
{
    bool SandboxConfig::*field;
    int index;              // in the kept configuration
    const char* productKey; // in [Value/Sandbox]
    bool isOpposite;        // the product says the contrary
    const char* onlineKey;
    const char* remoteKey;
    int flag; // of SandboxExecArgs
};
struct SandboxList
{
    QStringList SandboxConfig::*field;
    int index;
    const char* productKey;
    const char* onlineAndRemoteKey;
};
// All but "enable".
extern const std::array<SandboxSwitch, 16> SandboxSwitches;
extern const std::array<SandboxList, 3> SandboxLists;

// What the product says; the numbers keep their defaults.
SandboxConfig readOemSandboxConfig();
// What the sandbox is to do in the program of that name.
CORVANE_EXPORT SandboxExecArgs buildExecArgs(const SandboxConfig& configuration, const QString& application);

// The value of an online parameter; invalid when there is none.
using OnlineParameter = std::function<QVariant(const char* key)>;
// Nothing when no parameter is there at all, as before the first ones have come.
CORVANE_TEST_EXPORT std::optional<SandboxConfig> withOnlineParameters(const SandboxConfig& kept,
                                                                      const OnlineParameter& parameter);
SandboxConfig withRemoteConfig(const SandboxConfig& kept, const KTesselData& module);

} // namespace corvane
