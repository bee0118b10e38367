#pragma once

#include "platform/Export.h"

#include <QString>

class IKdcSvrProxy;
class KCloudSvrProxy;

namespace corvane {

// This program's client of the cloud service; null where it has none.
CORVANE_EXPORT KCloudSvrProxy* cloudService();

// The client of the document centre; null outside the networks that have one.
IKdcSvrProxy* documentCentre();
// Who is signed in there.
QString documentCentreUserId();

// What the product can do, and which files are in the cloud, depends on who is signed in.
void registerCloudRules();

} // namespace corvane
