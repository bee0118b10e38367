#pragma once

#include "core/AddOnFunction.h"
#include "core/KLibraries.h"
#include "platform/krt/krt.h"

// The add-on that knows more about the network than the system tells.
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

// Calls a function of the loaded add-on by its name; one that isn't there is skipped.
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
