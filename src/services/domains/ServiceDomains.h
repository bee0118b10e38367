#pragma once

#include "platform/Export.h"

#include <QString>

class KDomainMgr;

namespace corvane {

// Returns the object with the addresses of the suite's services, or null in programs without the suite's
// application object.
CORVANE_EXPORT KDomainMgr* domainMgr();

// Registers the capability that depends on the service addresses: whether this program runs in an intranet.
void registerDomainCapabilities();

// Replaces the first "$entry(service)$" in `text` with the service's address. Returns false if there is none.
CORVANE_EXPORT bool replaceEntryUrl(QString& text);

} // namespace corvane
