#include "platform/LibraryFunction.h"

#include <QtGlobal>

#include <climits>
#include <filesystem>
#include <string_view>

#include <dlfcn.h>
#include <link.h>

void* openCorvanePart(const char* library)
{
    dl_find_object self;
    char folder[PATH_MAX];
    if (::_dl_find_object(reinterpret_cast<void*>(&openCorvanePart), &self) != 0 ||
        ::dlinfo(self.dlfo_link_map, RTLD_DI_ORIGIN, folder) != 0)
        return nullptr;
    // The loader's path of this library can be a link, or relative to an earlier working directory.
    const std::filesystem::path name = std::filesystem::path(self.dlfo_link_map->l_name).filename();
    std::error_code error;
    std::filesystem::path path = std::filesystem::canonical(folder / name, error);
    return ::dlopen(path.replace_filename(library).c_str(), RTLD_LAZY);
}

void* findLibraryFunction(const char* library, const char* name)
{
    // Never closed: the library stays loaded until the process ends, as if it were linked.
    const bool isPart = std::string_view(library).rfind("libcorvane-", 0) == 0;
    void* const handle = isPart ? openCorvanePart(library) : ::dlopen(library, RTLD_LAZY);
    void* const function = handle ? ::dlsym(handle, name) : nullptr;
    if (!function)
        qFatal("%s", ::dlerror());
    return function;
}
