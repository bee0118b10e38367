#pragma once

class QString;

namespace corvane {

// Whether not even the suite's own pages write there: what the suite loads, and what runs by itself.
bool isProtectedPath(const QString& path);

} // namespace corvane
