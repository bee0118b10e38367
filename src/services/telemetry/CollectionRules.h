#pragma once

class QObject;

namespace corvane {

// Stores the online parameters for usage reports where they are read: the switch and the list of allowed
// collectors in the settings, the rules for commands as properties of application. GUI thread only.
void applyCollectionRules(QObject& application);

} // namespace corvane
