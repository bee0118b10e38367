#include "desktop/KScreengrabMgr.h"

#include "core/AddOnFunction.h"
#include "core/KLibraries.h"
#include "desktop/ScreengrabAddOn.h"

#include <QLibrary>

KScreengrabMgr& KScreengrabMgr::instance()
{
    // Never deleted, because the add-on stays loaded until the process ends.
    static auto* const manager = new KScreengrabMgr;
    return *manager;
}

bool KScreengrabMgr::loadLibrary()
{
    if (!m_library)
        m_library = KLibraries::holdAddOn("kscreengrab");
    return m_library != nullptr;
}

int KScreengrabMgr::trigger(KscrnGrabHelper::DlgType type, QWidget* parent,
                            QMap<QString, QVariant> parameters, QObject* receiver)
{
    loadLibrary();
    const auto grab = corvane::functionOf<decltype(&::trigger)>(m_library, "trigger");
    return grab ? grab({type, parent, parameters, receiver}) : -1;
}

bool KScreengrabMgr::queryAbility(int ability)
{
    loadLibrary();
    const auto query = corvane::functionOf<decltype(&::queryAbility)>(m_library, "queryAbility");
    return query && query(ability);
}
