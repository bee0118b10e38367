#pragma once

#include "platform/Export.h"
#include "services/security/sandbox/SandboxConfig.h"

#include <string>

// The sandbox's configuration as programs find it at their start: an encrypted file of this machine. What
// changes it, changes the next start.
namespace corvane {

// False when it couldn't be kept.
CORVANE_EXPORT bool writeSandboxCache(const SandboxConfig& configuration);
// The defaults, with what a valid file says. One from another machine isn't valid.
CORVANE_EXPORT SandboxConfig readSandboxCache();

// The text in the file. Null when it is of another machine.
CORVANE_EXPORT std::string serializeSandboxConfig(const SandboxConfig& configuration);
CORVANE_TEST_EXPORT std::optional<SandboxConfig> parseSandboxConfig(const std::string& text);

} // namespace corvane
