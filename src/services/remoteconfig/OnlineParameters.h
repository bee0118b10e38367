#pragma once

class QObject;

namespace corvane {

// Requests the online parameters from the maker's server when the program has started, and again when the
// server's address has changed. Stops when `parent` is deleted.
void followOnlineParameters(QObject* parent);

} // namespace corvane
