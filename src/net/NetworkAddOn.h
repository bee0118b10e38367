#pragma once

#include "core/AddOnFunction.h"
#include "core/KLibraries.h"
#include "platform/krt/krt.h"

// The network add-on, which has more information about the network than the system provides.
namespace networkaddon {

inline QString path()
{
    return "./addons/knetwork/" + krt::getLibFileName("knetwork");
}

inline bool load()
{
    KLibraries* libraries = KLibraries::getInstance();
    return libraries && libraries->load(path(), QString());
}

// Calls a function of the loaded add-on by name. Does nothing if it doesn't exist.
template<typename... Arguments>
void call(const char* name, Arguments&... arguments)
{
    KLibraries* libraries = KLibraries::getInstance();
    const QSharedPointer<QLibrary> library = libraries ? libraries->itemref(path()) : nullptr;
    using Function = void (*)(Arguments & ...);
    if (const auto function = corvane::functionOf<Function>(library, name))
        function(arguments...);
}

} // namespace networkaddon
