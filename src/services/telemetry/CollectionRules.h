#pragma once

class QObject;

namespace corvane {

// Applies the online parameters for usage reports. Stores the switch and the list of allowed collectors in
// the settings, and the rules for commands as properties of `application`. GUI thread only.
void applyCollectionRules(QObject& application);

} // namespace corvane
