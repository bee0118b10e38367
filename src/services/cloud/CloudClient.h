#pragma once

#include "platform/Export.h"

#include <QString>

class IKdcSvrProxy;
class KCloudSvrProxy;
struct KZarnIpcLoginCache;

namespace corvane {

// Returns this program's client of the cloud service, or null if the program has none.
CORVANE_EXPORT KCloudSvrProxy* cloudService();

// Returns the cloud service's record of the user, or an empty one if the program has no cloud service.
CORVANE_PART_EXPORT KZarnIpcLoginCache cloudLogin();

// Starts to use the cloud service, if the program has one. The service reports memberships only after this
// call.
CORVANE_PART_EXPORT void useCloudService();

// Returns the client of the document centre, or null if the network has no document centre.
IKdcSvrProxy* documentCentre();
// Returns the ID of the user who is signed in to the document centre.
QString documentCentreUserId();

// Registers the product's capabilities that depend on the signed-in user, and the function that checks
// whether a file is in the cloud.
void registerCloudRules();

} // namespace corvane
