#include "platform/LibraryFunction.h"

#include <QtGlobal>

#include <climits>
#include <filesystem>
#include <string>
#include <string_view>

#include <dlfcn.h>
#include <fcntl.h>
#include <link.h>
#include <sys/stat.h>

namespace {

constexpr char WidgetsLibrary[] = "libcorvane-widgets.so.6";

// A part of corvane that is loaded later.
struct Part
{
    const char* name;
    int file; // its open file, or -1
} parts[] = {{WidgetsLibrary, -1},
             {FeaturesLibrary, -1},
             {"libcorvane-channels.so.6", -1},
             {"libcorvane-network.so", -1},
             {"libcorvane-dbus.so", -1}};
const std::filesystem::path* partsFolder = nullptr; // in which the files were opened; never deleted

// Returns the path of a file in the folder of this library.
std::filesystem::path pathBesideThis(const char* fileName)
{
    dl_find_object self;
    char folder[PATH_MAX];
    if (::_dl_find_object(reinterpret_cast<void*>(&openCorvanePart), &self) != 0 ||
        ::dlinfo(self.dlfo_link_map, RTLD_DI_ORIGIN, folder) != 0)
        return fileName;
    // The loader's path of this library can be a link, or relative to an earlier working directory.
    const std::filesystem::path name = std::filesystem::path(self.dlfo_link_map->l_name).filename();
    std::error_code error;
    return std::filesystem::canonical(folder / name, error).replace_filename(fileName);
}

bool isReplaced(const Part& part)
{
    struct stat held, present;
    if (!partsFolder || ::fstat(part.file, &held) != 0)
        return false;
    // The old file can still exist elsewhere, for example in a backup.
    return ::stat((*partsFolder / part.name).c_str(), &present) != 0 || held.st_dev != present.st_dev ||
           held.st_ino != present.st_ino;
}

// Returns the path of a file that this process has open. Other processes can use it, too: debuggers read each
// library by the path that it was loaded from.
std::filesystem::path pathOfOpen(int file)
{
    std::error_code error;
    return "/proc" / std::filesystem::read_symlink("/proc/self", error) / "fd" / std::to_string(file);
}

} // namespace

void holdCorvaneParts()
{
    if (!partsFolder)
        partsFolder = new std::filesystem::path(pathBesideThis(""));
    for (Part& part : parts) {
        if (part.file < 0 && partsFolder->is_absolute())
            part.file = ::open((*partsFolder / part.name).c_str(), O_RDONLY | O_CLOEXEC);
    }
}

bool areCorvanePartsReplaced()
{
    return isReplaced(parts[0]);
}

void* openCorvanePart(const char* library)
{
    // The features need the widgets, which the loader would otherwise look for by their path.
    if (library == std::string_view(FeaturesLibrary))
        openCorvanePart(WidgetsLibrary);
    for (const Part& part : parts) {
        if (part.file < 0 || library != std::string_view(part.name))
            continue;
        const std::filesystem::path path =
            isReplaced(part) ? pathOfOpen(part.file) : *partsFolder / part.name;
        if (void* const handle = ::dlopen(path.c_str(), RTLD_LAZY))
            return handle;
    }
    return ::dlopen(pathBesideThis(library).c_str(), RTLD_LAZY);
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
