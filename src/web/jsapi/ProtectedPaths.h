#pragma once

class QString;

namespace corvane {

// Returns whether the path is protected even from the suite's own pages, because the suite loads files from
// there or the system runs them automatically.
bool isProtectedPath(const QString& path);

} // namespace corvane
