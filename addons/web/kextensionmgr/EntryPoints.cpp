/*
 * Hands out one lazily created manager, which is owned here until the delete function destroys it.
 */
#include "ExtensionMgr.h"

static ExtensionMgr* manager = nullptr;

extern "C" Q_DECL_EXPORT IExtensionMgr* createExtensionMgr()
{
    if (!manager)
        manager = new ExtensionMgr;
    return manager;
}

extern "C" Q_DECL_EXPORT void deleteExtensionMgr()
{
    delete std::exchange(manager, nullptr);
}
