#include "platform/LibraryFunction.h"

#include <QtGlobal>

#include <string>

#include <dlfcn.h>
#include <link.h>

namespace {

// The sanitisers call the loader in this library's place, which then doesn't look beside this library.
void* openBesideThisLibrary(const char* library)
{
    dl_find_object self;
    if (::_dl_find_object(reinterpret_cast<void*>(&findLibraryFunction), &self) != 0)
        return nullptr;
    std::string path = self.dlfo_link_map->l_name;
    path.erase(path.rfind('/') + 1);
    return ::dlopen((path + library).c_str(), RTLD_LAZY);
}

} // namespace

void* findLibraryFunction(const char* library, const char* name)
{
    // Never closed: the library stays loaded until the process ends, as if it were linked.
    void* handle = ::dlopen(library, RTLD_LAZY);
    if (!handle)
        handle = openBesideThisLibrary(library);
    void* const function = handle ? ::dlsym(handle, name) : nullptr;
    if (!function)
        qFatal("%s", ::dlerror());
    return function;
}
