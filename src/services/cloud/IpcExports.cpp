#include "services/cloud/IpcExports.h"

#include "core/AddOnFunction.h"
#include "core/KLibraries.h"

namespace corvane {

namespace {

using Getter = decltype(&getZarnIpcFunc);

// Returns the add-on's function that finds all others by name.
Getter getterIn(const char* library, const char* getterName)
{
    // The add-ons stay loaded even if the pointer is released.
    return functionOf<Getter>(KLibraries::hold(library), getterName);
}

} // namespace

QFunctionPointer zarnIpcFunction(const char* name)
{
    static const Getter getter = getterIn("zarnipc", "getZarnIpcFunc");
    return getter ? getter(name) : nullptr;
}

QFunctionPointer kdcIpcFunction(const char* name)
{
    static const Getter getter = getterIn("kdcipc", "GetKdcIpcFuncAddr");
    return getter ? getter(name) : nullptr;
}

} // namespace corvane
