#pragma once

#include "platform/Export.h"

#include <QString>

class IKdcSvrProxy;
class KCloudSvrProxy;

namespace corvane {

// Returns this program's client of the cloud service, or null if the program has none.
CORVANE_EXPORT KCloudSvrProxy* cloudService();

// Starts to use the cloud service, if the program has one. Only then, it reports memberships.
CORVANE_PART_EXPORT void useCloudService();

// Returns the client of the document centre, or null outside the networks that have one.
IKdcSvrProxy* documentCentre();
// Returns the ID of the user who is signed in to the document centre.
QString documentCentreUserId();

// Registers the capabilities of the product that depend on the user who is signed in, and the check whether a
// file is in the cloud.
void registerCloudRules();

} // namespace corvane
