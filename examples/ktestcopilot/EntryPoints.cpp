#include "AssistantManager.h"

#include "core/KCopilotProxy.h"
#include "runtime/KxLoggerLite.h"

#include <QFileInfo>

#include <dlfcn.h>

// The functions that a program resolves by name. They write a log of what is loaded and created, which shows
// whether a program uses its add-ons correctly.

namespace {

QString ownFileName()
{
    Dl_info module;
    if (!dladdr(reinterpret_cast<void*>(&ownFileName), &module))
        return {};
    return QFileInfo(QFile::decodeName(module.dli_fname)).fileName();
}

void log(const char* event)
{
    KxLoggerLite::writeInfo("ktestcopilot", ownFileName() + ": " + event);
}

const struct Presence
{
    Presence() { log("loaded"); }
    ~Presence() { log("unloaded"); }
} presence;

template<typename Manager>
void destroy(Manager** manager, const char* event)
{
    delete *manager;
    *manager = nullptr;
    log(event);
}

} // namespace

extern "C" {

Q_DECL_EXPORT KCopilotManager* CreateCopilotManager()
{
    log("manager created");
    return new AssistantManager;
}

Q_DECL_EXPORT void DestoryCopilotManager(KCopilotManager** manager)
{
    destroy(manager, "manager destroyed");
}

Q_DECL_EXPORT KCopilotEntryManager* CreateCopilotEntryManager()
{
    log("entry manager created");
    return new AssistantEntryManager;
}

Q_DECL_EXPORT void DestoryCopilotEntryManager(KCopilotEntryManager** manager)
{
    destroy(manager, "entry manager destroyed");
}
}
