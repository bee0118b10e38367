#include "AssistantManager.h"

#include "runtime/KxLoggerLite.h"

#include <string>

#include <dlfcn.h>

// What a program resolves by name, and a log of what is loaded and created, so that one can see whether it
// treats its add-ons well.

namespace {

std::wstring ownFileName()
{
    Dl_info module;
    if (!dladdr(reinterpret_cast<void*>(&ownFileName), &module))
        return {};
    const std::string path = module.dli_fname;
    return {path.begin() + long(path.find_last_of('/') + 1), path.end()};
}

void log(const std::wstring& event)
{
    KxLoggerLite::writeInfo(L"ktestcopilot", ownFileName() + L": " + event);
}

const struct Presence
{
    Presence() { log(L"loaded"); }
    ~Presence() { log(L"unloaded"); }
} presence;

template<typename Manager>
void destroy(Manager** manager, const wchar_t* event)
{
    delete *manager;
    *manager = nullptr;
    log(event);
}

} // namespace

extern "C" {

Q_DECL_EXPORT KCopilotManager* CreateCopilotManager()
{
    log(L"manager created");
    return new AssistantManager;
}

Q_DECL_EXPORT void DestoryCopilotManager(KCopilotManager** manager)
{
    destroy(manager, L"manager destroyed");
}

Q_DECL_EXPORT KCopilotEntryManager* CreateCopilotEntryManager()
{
    log(L"entry manager created");
    return new AssistantEntryManager;
}

Q_DECL_EXPORT void DestoryCopilotEntryManager(KCopilotEntryManager** manager)
{
    destroy(manager, L"entry manager destroyed");
}
}
