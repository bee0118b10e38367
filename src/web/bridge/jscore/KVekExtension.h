#pragma once

#include "web/bridge/jscore/IExtensionMgr.h"

// Registers the native objects that pages find in the namespaces "Security" and "VekExtension", and the
// pages that may find them. The functions return false if the extension manager isn't available or refuses.
// GUI thread only.
namespace KVekExtension {

CORVANE_EXPORT bool registerApiNamespace(const QString& apiNamespace, const QString& functionName,
                                         JSApiFunc create);
// Registers several functions. Returns false only if `functions` is empty, and not if one of them is refused.
CORVANE_EXPORT bool registerApiNamespace(const QString& apiNamespace,
                                         const QHash<QString, JSApiFunc>& functions);

// Registers the permissions of an owner. Call before the owner's browser is created. If informationKey is
// empty, ownerName is used.
CORVANE_EXPORT bool registerAuthInfo(const QString& ownerName, const QString& informationKey,
                                     IExtensionAuthInfo* information);
// Applies an owner's permissions to a browser. Call as soon as the browser's ID is known.
CORVANE_EXPORT bool associateAuthInfoId(qint32 browserId, const QString& ownerName,
                                        const QString& informationKey);
CORVANE_EXPORT void reportTrackAuthInfo(qint32 browserId, const QString& text);

} // namespace KVekExtension
