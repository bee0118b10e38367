#pragma once

#include "web/bridge/jscore/IExtensionMgr.h"

// Where a program registers what the pages of the name spaces "Security" and "VekExtension" find, and who may
// find it. False when the extension manager isn't there or refuses. All on the GUI thread.
namespace KVekExtension {

CORVANE_EXPORT bool registerApiNamespace(const QString& apiNamespace, const QString& functionName,
                                         JSApiFunc create);
// True whatever becomes of each of them; false only when there are none.
CORVANE_EXPORT bool registerApiNamespace(const QString& apiNamespace,
                                         const QHash<QString, JSApiFunc>& functions);

// Before the owner's browser is created. The owner's name stands in for an empty key.
CORVANE_EXPORT bool registerAuthInfo(const QString& ownerName, const QString& informationKey,
                                     IExtensionAuthInfo* information);
// As soon as the browser's id is known.
CORVANE_EXPORT bool associateAuthInfoId(qint32 browserId, const QString& ownerName,
                                        const QString& informationKey);
CORVANE_EXPORT void reportTrackAuthInfo(qint32 browserId, const QString& text);

} // namespace KVekExtension
