#include "services/icons/KOnlineIcomDefaultDomain.h"

#include "core/ServiceDomains.h"
#include "services/domains/KDomainMgr.h"

QString KOnlineIcomDefaultDomain::host() const
{
    const KDomainMgr* const domains = corvane::domainMgr();
    return domains ? domains->getDomainUrl("cdn") : QString();
}
