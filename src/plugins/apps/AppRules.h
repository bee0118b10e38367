#pragma once

namespace corvane {

// Registers the rule that tells whether the proofreading app is available.
void registerAppRules();

} // namespace corvane
