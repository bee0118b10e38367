#include "desktop/KLocalOcrMgr.h"

#include "core/AddOnFunction.h"
#include "core/KLibraries.h"

KLocalOcrMgr& KLocalOcrMgr::instance()
{
    static auto* const manager = new KLocalOcrMgr;
    return *manager;
}

bool KLocalOcrMgr::loadLibrary()
{
    if (!m_library) {
        m_library = KLibraries::holdAddOn("kscreengrabocrent");
        const auto get =
            corvane::functionOf<decltype(&GetWrapperAppEntryObject)>(m_library, "GetWrapperAppEntryObject");
        m_entry = get ? get() : nullptr;
    }
    return !m_entry.isNull();
}

bool KLocalOcrMgr::trigger(const QString& text)
{
    return loadLibrary() && QMetaObject::invokeMethod(m_entry, "triggerSimple", Q_ARG(QString, text));
}
