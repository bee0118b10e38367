#pragma once

namespace corvane {

// Adds the file types that the suite opens online to those of core/FileKinds.
void registerOnlineFileTypes();

} // namespace corvane
