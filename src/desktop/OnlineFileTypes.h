#pragma once

namespace corvane {

// Has core/FileKinds count the files that the suite opens online among its own.
void registerOnlineFileTypes();

} // namespace corvane
