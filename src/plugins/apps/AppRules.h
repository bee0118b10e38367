#pragma once

namespace corvane {

// Registers the rule that determines whether the proofreading app is available.
void registerAppRules();

} // namespace corvane
