/*
 * Puts a fixed list of names in front of the registration of the base class. Names that aren't
 * listed are refused with E_FAIL, and case counts, so "Vas" is refused. Listed names must still
 * pass the base class's check for duplicates.
 */
#include "web/bridge/jscore/KVekDeprecatedExtentionMgr.h"

const QStringList& GetDeprecatedExtentionNames()
{
    static const QStringList names = {
        "vas",          "datamarket", "VekForExpressJsApi", "VekPhoneticEx", "Extension", "paperTypeset",
        "OpenPlatform", "examine",    "kaiplix",            "quilljsapi",    "Aqcf"};
    return names;
}

KVekDeprecatedExtentionMgr& KVekDeprecatedExtentionMgr::getInstance()
{
    static KVekDeprecatedExtentionMgr instance;
    return instance;
}

HRESULT KVekDeprecatedExtentionMgr::AddObject(const QString& name, JSApiFunc create,
                                              IJSApiBrowsersGroup* group)
{
    return GetDeprecatedExtentionNames().contains(name) ? KVekExtentionMgrImpl::AddObject(name, create, group)
                                                        : E_FAIL;
}
