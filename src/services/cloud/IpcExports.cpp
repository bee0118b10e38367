#include "services/cloud/IpcExports.h"

#include "core/KLibraries.h"

#include <QLibrary>

namespace corvane {

namespace {

using Getter = QFunctionPointer (*)(const char* name);

// The one function of an add-on that is found by its real name; it knows the others.
Getter getterIn(const char* library, const char* getterName)
{
    KLibraries* const libraries = KLibraries::getInstance();
    if (!libraries || !libraries->load(library, QString()))
        return nullptr;
    return reinterpret_cast<Getter>(libraries->item(library)->resolve(getterName));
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
