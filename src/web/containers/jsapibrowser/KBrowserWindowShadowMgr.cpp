/*
 * Keeps the records in a map by browser ID, where looking up an unknown ID adds a default record
 * and removing one does nothing.
 */
#include "web/containers/jsapibrowser/KBrowserWindowShadowMgr.h"

#include "web/containers/jsapibrowser/KBrowserDialog.h"

KBrowserWindowShadowMgr& KBrowserWindowShadowMgr::instance()
{
    static KBrowserWindowShadowMgr manager;
    return manager;
}

KBrowserWindowShadowMgr::DialogRecord& KBrowserWindowShadowMgr::dialogRecord(int browserId)
{
    return m_records[browserId];
}

void KBrowserWindowShadowMgr::removeDialogRecord(int browserId)
{
    m_records.erase(browserId);
}
