#pragma once

#include "platform/Export.h"
#include "services/security/sandbox/SandboxConfig.h"

#include <string>

// Stores the sandbox's configuration for the next start of programs, in a file that is encrypted for this
// machine.
namespace corvane {

// Stores the configuration. Returns false if that fails.
CORVANE_EXPORT bool writeSandboxCache(const SandboxConfig& configuration);
// Returns the stored configuration, or the defaults if there is no valid file. A file from another machine
// isn't valid.
CORVANE_EXPORT SandboxConfig readSandboxCache();

// Converts a configuration to the file's text.
CORVANE_EXPORT std::string serializeSandboxConfig(const SandboxConfig& configuration);
// Reads the file's text. Returns nothing if it is from another machine.
CORVANE_TEST_EXPORT std::optional<SandboxConfig> parseSandboxConfig(const std::string& text);

} // namespace corvane
