#include "services/icons/KOnlineIcomDefaultDomain.h"

#include "services/domains/KDomainMgr.h"
#include "services/domains/ServiceDomains.h"

QString KOnlineIcomDefaultDomain::host() const
{
    const KDomainMgr* const domains = corvane::domainMgr();
    return domains ? domains->getDomainUrl("cdn") : QString();
}
