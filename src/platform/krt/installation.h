#pragma once

namespace krt {

// Returns whether the running program is part of the suite's installation.
bool isInstalledProgram();

} // namespace krt
