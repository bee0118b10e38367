#pragma once

#include "platform/Export.h"

#include <QString>

class KDomainMgr;

namespace corvane {

// Returns the object with the addresses of the suite's services, or null in programs without the suite's
// application object.
CORVANE_EXPORT KDomainMgr* domainMgr();
// Returns the address of one of the suite's services, or an empty string if it isn't known.
CORVANE_EXPORT QString domainUrl(const QString& service);

// Registers the capability that depends on the service addresses: whether this program runs in an intranet.
void registerDomainCapabilities();

// Replaces the first "$entry(service)$" in `text` with the service's address. Returns false if there is none.
CORVANE_EXPORT bool replaceEntryUrl(QString& text);

} // namespace corvane
