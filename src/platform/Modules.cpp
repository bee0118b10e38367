/*
 * Inspects the modules that the dynamic loader has mapped into this process, and loads libraries
 * that depend on corvane's parts. loadedModules() walks the loader's list with addModule() as the
 * callback, and loadedModuleAt() searches a fresh copy of that list by address. Paths from the
 * loader go through pathOf(), because openCorvanePart() may have loaded a part through an open
 * file in /proc.
 */
#include "platform/Modules.h"

#include "platform/LibraryFunction.h"

#include <QFile>
#include <QFileInfo>
#include <QLibrary>

#include <algorithm>

#include <dlfcn.h>
#include <link.h>

namespace platform {

namespace {

QByteArray findBuildId(const char* notes, const char* end)
{
    // Name and content are each padded to 4 bytes: a size of 5 takes up 8, a size of 4 stays 4.
    const auto padded = [](size_t size) { return (size + 3) & ~size_t(3); };
    while (notes < end) {
        const auto* note = reinterpret_cast<const ElfW(Nhdr)*>(notes);
        const char* content = notes + sizeof *note + padded(note->n_namesz);
        if (note->n_type == NT_GNU_BUILD_ID)
            return {content, int(note->n_descsz)};
        notes = content + padded(note->n_descsz);
    }
    return {};
}

// Returns the path of a library by its name in the loader, which can be an open file.
QString pathOf(const char* name)
{
    const QString path = QFile::decodeName(name);
    return path.startsWith("/proc/") ? QFile::symLinkTarget(path) : path;
}

int addModule(dl_phdr_info* library, size_t, void* result)
{
    LoadedModule module;
    module.path = pathOf(library->dlpi_name);
    // Starts at the largest value so that the first loaded segment replaces it. Without such a
    // segment, the range contains no address.
    module.begin = ~quint64(0);
    for (const ElfW(Phdr)* part = library->dlpi_phdr; part != library->dlpi_phdr + library->dlpi_phnum;
         ++part) {
        // Addresses in the program header are relative to where the loader has placed the module.
        const quint64 start = library->dlpi_addr + part->p_vaddr;
        const quint64 end = start + part->p_memsz;
        if (part->p_type == PT_LOAD) {
            module.begin = std::min(module.begin, start);
            module.end = std::max(module.end, end);
        } else if (part->p_type == PT_NOTE && module.buildId.isEmpty()) {
            // A module can have several note segments; the search goes on until one yields an ID.
            module.buildId =
                findBuildId(reinterpret_cast<const char*>(start), reinterpret_cast<const char*>(end));
        }
    }
    *static_cast<QVector<LoadedModule>*>(result) << module;
    // Any other value would stop dl_iterate_phdr() before the next module.
    return 0;
}

} // namespace

QVector<LoadedModule> loadedModules()
{
    QVector<LoadedModule> modules;
    ::dl_iterate_phdr(addModule, &modules);
    // The first module is the program itself. It has no name.
    if (!modules.isEmpty())
        modules.first().path = QFile::symLinkTarget("/proc/self/exe");
    return modules;
}

LoadedModule loadedModuleAt(quint64 address)
{
    for (const LoadedModule& module : loadedModules()) {
        // The end is exclusive. Gaps between a module's segments count as part of it.
        if (address >= module.begin && address < module.end)
            return module;
    }
    return {};
}

bool isLoadedInThisProcess(const QString& fileName)
{
    // RTLD_NOLOAD returns a handle only if the library is already loaded, but still adds a
    // reference, which dlclose() must release.
    void* library = ::dlopen(QFile::encodeName(fileName).constData(), RTLD_LAZY | RTLD_NOLOAD);
    if (library)
        ::dlclose(library);
    return library;
}

bool loadWithParts(QLibrary& library)
{
    const auto loadParts = [] {
        for (const char* part : {FeaturesLibrary, "libcorvane-channels.so.6"})
            openCorvanePart(part);
    };
    // The library would load the new ones, which don't fit this libcorvane.
    if (areCorvanePartsReplaced())
        loadParts();
    // If the file doesn't exist, loading the parts can't help.
    if (library.load() || !QFileInfo::exists(library.fileName()))
        return library.isLoaded();
    loadParts();
    library.unload(); // otherwise, load() remembers its failure
    return library.load();
}

QString moduleNameOf(const void* address)
{
    Dl_info module = {};
    if (!::dladdr(address, &module) || !module.dli_fname)
        return QString();
    const QFileInfo file(pathOf(module.dli_fname));
    // Checks only how the suffix begins, since it can be "so.6", or end in " (deleted)" if the
    // file was replaced.
    const bool isLibrary = file.fileName().startsWith("lib") && file.completeSuffix().startsWith("so");
    // "libcorvane-widgets.so.6" becomes "corvane-widgets" here and "corvane" below; a program
    // keeps its name up to the first dot.
    const QString name = isLibrary ? file.baseName().mid(3) : file.baseName();
    return isLibrary && name.startsWith("corvane-") ? "corvane" : name;
}

} // namespace platform
