#include "platform/LibraryFunction.h"

#include <QtGlobal>

#include <dlfcn.h>

void* findLibraryFunction(const char* library, const char* name)
{
    // Never closed: the library stays loaded until the process ends, as if it were linked.
    void* const handle = ::dlopen(library, RTLD_LAZY);
    void* const function = handle ? ::dlsym(handle, name) : nullptr;
    if (!function)
        qFatal("%s", ::dlerror());
    return function;
}
