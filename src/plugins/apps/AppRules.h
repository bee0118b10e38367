#pragma once

namespace corvane {

// Tells when proofreading is there, which is an app.
void registerAppRules();

} // namespace corvane
