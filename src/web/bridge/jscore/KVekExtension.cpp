/*
 * Checks names and IDs, packs the arguments into records and hands them to the one
 * KExtensionJsApiMgr. Permissions reach a page in two steps: registerAuthInfo() stores them under
 * owner and key, and associateAuthInfoId() names the same pair for a browser.
 */
#include "web/bridge/jscore/KVekExtension.h"

#include "web/bridge/jscore/KExtensionJsApiMgr.h"

namespace KVekExtension {

bool registerApiNamespace(const QString& apiNamespace, const QString& functionName, JSApiFunc create)
{
    return !functionName.isEmpty() &&
           KExtensionJsApiMgr::getInstance().registerApiNamespace({apiNamespace, functionName, create});
}

bool registerApiNamespace(const QString& apiNamespace, const QHash<QString, JSApiFunc>& functions)
{
    // QHash has no fixed order, so the functions are registered in any order.
    for (auto function = functions.begin(); function != functions.end(); ++function)
        registerApiNamespace(apiNamespace, function.key(), function.value());
    return !functions.isEmpty();
}

bool registerAuthInfo(const QString& ownerName, const QString& informationKey,
                      IExtensionAuthInfo* information)
{
    const QString& key = informationKey.isEmpty() ? ownerName : informationKey;
    return !ownerName.isEmpty() &&
           KExtensionJsApiMgr::getInstance().registerAuthInfo({ownerName, key, information});
}

bool associateAuthInfoId(qint32 browserId, const QString& ownerName, const QString& informationKey)
{
    // Uses the same fallback as registerAuthInfo(). If both get the owner "a" and no key, both use
    // the pair "a", "a".
    const QString& key = informationKey.isEmpty() ? ownerName : informationKey;
    return !ownerName.isEmpty() &&
           KExtensionJsApiMgr::getInstance().associateAuthInfoId({browserId, ownerName, key});
}

void reportTrackAuthInfo(qint32 browserId, const QString& text)
{
    // Drops texts for IDs below 1.
    if (browserId >= 1)
        KExtensionJsApiMgr::getInstance().reportTrackAuthInfo({browserId, text});
}

} // namespace KVekExtension
