#pragma once

#include "platform/Export.h"

#include <QString>

class KCloudSvrProxy;

namespace corvane {

// This program's client of the cloud service; null where it has none.
CORVANE_EXPORT KCloudSvrProxy* cloudService();

// Who is signed in to the document centre, within the networks that have one.
QString documentCentreUserId();

// What the product can do, and which files are in the cloud, depends on who is signed in.
void registerCloudRules();

} // namespace corvane
