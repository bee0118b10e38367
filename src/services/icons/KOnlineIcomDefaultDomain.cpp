/*
 * Looks up the "cdn" address again at each call instead of storing it here.
 */
#include "services/icons/KOnlineIcomDefaultDomain.h"

#include "services/domains/ServiceDomains.h"

QString KOnlineIcomDefaultDomain::host() const
{
    return corvane::domainUrl("cdn");
}
