#pragma once

class QObject;

namespace corvane {

// Has the maker's server asked for the online parameters once the program has started, and again when the
// server is another one. Ends with the parent.
void followOnlineParameters(QObject* parent);

} // namespace corvane
