#pragma once

#include "platform/Export.h"

#include <QString>

class KDomainMgr;

namespace corvane {

// Tells the addresses of the suite's services; null in programs without the suite's application object.
CORVANE_EXPORT KDomainMgr* domainMgr();

// Registers what capabilities depend on the domains: whether this program works in an intranet.
void registerDomainCapabilities();

// Puts the service's address in place of the text's first "$entry(service)$"; false when there is none.
CORVANE_EXPORT bool replaceEntryUrl(QString& text);

} // namespace corvane
