#include "services/cloud/IpcExports.h"

#include "core/KLibraries.h"

#include <QLibrary>

namespace corvane {

namespace {

using Getter = QFunctionPointer (*)(const char* name);

// The one function of an add-on that is found by its real name; it knows the others.
Getter getterIn(const char* library, const char* getterName)
{
    // They stay in memory, whoever lets go of them.
    const QSharedPointer<QLibrary> addOn = KLibraries::hold(library);
    return addOn ? reinterpret_cast<Getter>(addOn->resolve(getterName)) : nullptr;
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
