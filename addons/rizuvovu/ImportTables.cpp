/*
 * Replaces functions by overwriting their addresses in the import tables of the loaded ELF
 * modules. redirectImports() stores the list, adds a replacement for dlopen() and goes through all
 * modules; openLibrary() repeats this after it has opened a library, so that new ones are covered.
 * A Module finds the tables of one module and visits the matching slots, which redirectModule()
 * writes and checkModule() only compares. The state they share is in tables() and is used under
 * its mutex.
 */
#include "ImportTables.h"

#include <cstddef>
#include <cstring>
#include <mutex>
#include <set>
#include <string>
#include <utility>

#include <dlfcn.h>
#include <link.h>
#include <sys/mman.h>
#include <unistd.h>

namespace {

#ifdef __aarch64__
// Slots of the first kind serve ordinary calls, those of the second kind hold addresses that the
// code loads itself, such as for function pointers. A function can have both in one module.
constexpr unsigned CallSlot = R_AARCH64_JUMP_SLOT;
constexpr unsigned AddressSlot = R_AARCH64_GLOB_DAT;
#else
constexpr unsigned CallSlot = R_X86_64_JUMP_SLOT;
constexpr unsigned AddressSlot = R_X86_64_GLOB_DAT;
#endif

struct Tables
{
    std::mutex mutex;
    // The names are pointers that aren't copied, so their texts must outlive the process's last
    // dlopen().
    std::vector<Redirection> redirections;
    std::set<ElfW(Addr)> done; // the addresses of the modules that were processed
    unsigned long long unloaded = 0;
};

// Returns the tables, which exist until the process ends.
Tables& tables()
{
    // Never deleted, because libraries can still be opened while static objects are destroyed at
    // exit.
    static auto* const all = new Tables;
    return *all;
}

// A module that is currently loaded.
class Module
{
public:
    // Keeps a reference to the information, so a Module must not outlive the callback that
    // received it.
    explicit Module(const dl_phdr_info& information)
        : m_information(information)
    {
        for (const ElfW(Phdr)* part = parts(); part != parts() + information.dlpi_phnum; ++part) {
            if (part->p_type == PT_DYNAMIC)
                readDynamic(reinterpret_cast<const ElfW(Dyn)*>(base() + part->p_vaddr));
            // This part is made read-only once the module is loaded. write() needs its range.
            if (part->p_type == PT_GNU_RELRO) {
                m_sealedBegin = base() + part->p_vaddr;
                m_sealedEnd = m_sealedBegin + part->p_memsz;
            }
        }
    }

    ElfW(Addr) base() const { return m_information.dlpi_addr; }

    bool contains(const void* code) const
    {
        const auto address = reinterpret_cast<ElfW(Addr)>(code);
        for (const ElfW(Phdr)* part = parts(); part != parts() + m_information.dlpi_phnum; ++part) {
            const ElfW(Addr) begin = base() + part->p_vaddr;
            if (part->p_type == PT_LOAD && address >= begin && address < begin + part->p_memsz)
                return true;
        }
        return false;
    }

    template<typename Visit>
    void forEachImport(const std::vector<Redirection>& redirections, Visit visit) const
    {
        // A table that the module lacks has a null pointer and the size 0, so it is skipped.
        for (const auto& [first, size] : {std::pair(m_calls, m_callsSize), std::pair(m_data, m_dataSize)}) {
            // The sizes are in bytes: 240 bytes with entries of 24 are 10 imports.
            for (const ElfW(Rela)* entry = first; entry < first + size / sizeof *first; ++entry) {
                const auto type = ELF64_R_TYPE(entry->r_info);
                if (type != CallSlot && type != AddressSlot)
                    continue;
                // The entry gives the symbol's index, and the symbol the position of its name. A
                // symbol's version is kept elsewhere, so all versions of a function match.
                const char* const name = m_names + m_symbols[ELF64_R_SYM(entry->r_info)].st_name;
                for (const Redirection& redirection : redirections) {
                    if (!std::strcmp(name, redirection.name))
                        visit(*reinterpret_cast<void**>(base() + entry->r_offset), redirection.replacement);
                }
            }
        }
    }

    // Makes the table writable first, because linkers usually protect it.
    void write(void*& slot, void* value) const
    {
        const auto address = reinterpret_cast<ElfW(Addr)>(&slot);
        const bool isSealed = address >= m_sealedBegin && address < m_sealedEnd;
        const auto pageSize = ElfW(Addr)(::sysconf(_SC_PAGESIZE));
        // Rounds down to the start of the page, as mprotect() requires: with pages of 4096 bytes,
        // 0x5fd8 becomes 0x5000.
        void* const page = reinterpret_cast<void*>(address & ~(pageSize - 1));
        // If the page can't be made writable, the slot keeps its value, since writing would crash.
        // areImportsRedirected() then returns false.
        if (isSealed && ::mprotect(page, pageSize, PROT_READ | PROT_WRITE) != 0)
            return;
        // Other threads may be calling through this slot. They see the old or the new address,
        // never a mixture.
        __atomic_store_n(&slot, value, __ATOMIC_RELEASE);
        if (isSealed)
            ::mprotect(page, pageSize, PROT_READ);
    }

private:
    const ElfW(Phdr) * parts() const { return m_information.dlpi_phdr; }

    // The system's linker has replaced offsets by addresses, except in tables that it couldn't write.
    template<typename Value>
    void take(const Value*& pointer, ElfW(Addr) value) const
    {
        // An offset is smaller than the base: with the base 0x7f0000000000, 0x3d8 becomes
        // 0x7f00000003d8, while 0x7f00000003d8 is kept.
        pointer = reinterpret_cast<const Value*>(value < base() ? base() + value : value);
    }

    void readDynamic(const ElfW(Dyn) * entry)
    {
        for (; entry->d_tag != DT_NULL; ++entry) {
            switch (entry->d_tag) {
            case DT_SYMTAB:
                take(m_symbols, entry->d_un.d_ptr);
                break;
            case DT_STRTAB:
                take(m_names, entry->d_un.d_ptr);
                break;
            case DT_JMPREL:
                take(m_calls, entry->d_un.d_ptr);
                break;
            case DT_PLTRELSZ:
                m_callsSize = entry->d_un.d_val;
                break;
            case DT_RELA:
                take(m_data, entry->d_un.d_ptr);
                break;
            case DT_RELASZ:
                m_dataSize = entry->d_un.d_val;
                break;
            default:
                break;
            }
        }
    }

    const dl_phdr_info& m_information;
    const ElfW(Sym) * m_symbols = nullptr;
    const char* m_names = nullptr;
    const ElfW(Rela) * m_calls = nullptr;
    const ElfW(Rela) * m_data = nullptr;
    size_t m_callsSize = 0;
    size_t m_dataSize = 0;
    ElfW(Addr) m_sealedBegin = 0;
    ElfW(Addr) m_sealedEnd = 0;
};

int redirectModule(dl_phdr_info* information, size_t, void*)
{
    Tables& all = tables();
    // Another module may have been loaded at the address of an unloaded one.
    if (std::exchange(all.unloaded, information->dlpi_subs) != information->dlpi_subs)
        all.done.clear();
    // insert() reports false for a module that was processed before.
    if (!all.done.insert(information->dlpi_addr).second)
        return 0;
    const Module module(*information);
    // Leaves out the module that contains this function. Otherwise openLibrary() would call itself
    // instead of dlopen().
    if (!module.contains(reinterpret_cast<const void*>(&redirectModule)))
        module.forEachImport(all.redirections, [&](void*& slot, void* replacement) {
            if (slot != replacement)
                module.write(slot, replacement);
        });
    // Any other value would end the iteration.
    return 0;
}

int checkModule(dl_phdr_info* information, size_t, void* result)
{
    const Module module(*information);
    // Modules that haven't been processed yet don't count as changed.
    if (!tables().done.count(information->dlpi_addr) ||
        module.contains(reinterpret_cast<const void*>(&checkModule)))
        return 0;
    module.forEachImport(tables().redirections, [&](void*& slot, void* replacement) {
        if (slot != replacement)
            *static_cast<bool*>(result) = false;
    });
    return 0;
}

void redirectNewModules()
{
    const std::lock_guard lock(tables().mutex);
    ::dl_iterate_phdr(redirectModule, nullptr);
}

// Returns the path of a library without a folder, or an empty string if it isn't found. It is searched where
// the caller's own libraries are, because the linker would use the folders of this library instead.
std::string findForCaller(const char* file, const void* caller)
{
    Dl_info information = {};
    if (!::dladdr(caller, &information))
        return {};
    // RTLD_NOLOAD only returns a handle to what is already loaded. If the name isn't known to the
    // linker, the program itself is used.
    void* module = ::dlopen(information.dli_fname, RTLD_LAZY | RTLD_NOLOAD);
    if (!module)
        module = ::dlopen(nullptr, RTLD_LAZY);
    Dl_serinfo size = {};
    std::string found;
    if (module && ::dlinfo(module, RTLD_DI_SERINFOSIZE, &size) == 0) {
        // The first query gave the size in bytes. The elements provide the alignment, and the
        // additional one makes up for the remainder of the division.
        std::vector<std::max_align_t> memory(size.dls_size / sizeof(std::max_align_t) + 1);
        auto* const folders = reinterpret_cast<Dl_serinfo*>(memory.data());
        // The second query expects both values from the first one in the new memory.
        folders->dls_size = size.dls_size;
        folders->dls_cnt = size.dls_cnt;
        if (::dlinfo(module, RTLD_DI_SERINFO, folders) == 0) {
            for (unsigned i = 0; i < folders->dls_cnt && found.empty(); ++i) {
                const std::string path = std::string(folders->dls_serpath[i].dls_name) + '/' + file;
                if (::access(path.c_str(), R_OK) == 0)
                    found = path;
            }
        }
    }
    // Gives back the reference that dlopen() has added.
    if (module)
        ::dlclose(module);
    return found;
}

void* openLibrary(const char* file, int mode)
{
    std::string path;
    if (file && *file && !std::strchr(file, '/')) {
        // A library that is already loaded is found by its name.
        if (void* const known = ::dlopen(file, mode | RTLD_NOLOAD))
            return known;
        // The return address must be taken here, where it lies in the code that called dlopen().
        // In findForCaller() it would lie in this library.
        path = findForCaller(file, __builtin_return_address(0));
    }
    // If nothing was found, the linker gets the plain name and can still look in its cache and the
    // system's folders.
    void* const library = ::dlopen(path.empty() ? file : path.c_str(), mode);
    if (library)
        redirectNewModules();
    return library;
}

} // namespace

void redirectImports(const std::vector<Redirection>& redirections)
{
    {
        // The block releases the mutex before redirectNewModules() locks it again; locking it
        // twice in one thread would hang.
        const std::lock_guard lock(tables().mutex);
        tables().redirections = redirections;
        tables().redirections.push_back({"dlopen", reinterpret_cast<void*>(&openLibrary)});
    }
    redirectNewModules();
}

bool areImportsRedirected()
{
    const std::lock_guard lock(tables().mutex);
    bool areAll = true;
    ::dl_iterate_phdr(checkModule, &areAll);
    return areAll;
}
