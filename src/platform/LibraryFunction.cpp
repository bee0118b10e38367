#include "platform/LibraryFunction.h"

#include <QtGlobal>

#include <dlfcn.h>

void* findLibraryFunction(const char* library, const char* name)
{
    // Never closed: it stays for the life of the process, as if it had been linked.
    void* const handle = ::dlopen(library, RTLD_LAZY);
    void* const function = handle ? ::dlsym(handle, name) : nullptr;
    if (!function)
        qFatal("%s", ::dlerror());
    return function;
}
