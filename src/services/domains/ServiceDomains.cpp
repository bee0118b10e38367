/*
 * Gives short ways to the application's KDomainMgr: the object itself, a service's address, two
 * capability rules and a placeholder in a text. All of them look it up anew through domainMgr(),
 * and without it they give null, an empty string or false.
 */
#include "services/domains/ServiceDomains.h"

#include "core/Capabilities.h"
#include "core/KCoreApplication.h"
#include "services/domains/KDomainMgr.h"

#include <QRegularExpression>

namespace corvane {

KDomainMgr* domainMgr()
{
    auto* const application = corvane::application();
    return application ? application->getDomainMgr() : nullptr;
}

QString domainUrl(const QString& service)
{
    const KDomainMgr* const domains = domainMgr();
    return domains ? domains->getDomainUrl(service) : QString();
}

void registerDomainCapabilities()
{
    // The rules ask for KDomainMgr when they run, not when they are registered.
    setCapabilityRule(Intranet, [] {
        const KDomainMgr* const domains = domainMgr();
        return domains && domains->isIntranet();
    });
    setCapabilityRule(DomainConfigurationV7, [] {
        const KDomainMgr* const domains = domainMgr();
        return domains && domains->isIntranetV7();
    });
}

bool replaceEntryUrl(QString& text)
{
    // Matches as little as possible: "$entry(a)$/$entry(b)$" captures "a" and leaves the second
    // placeholder alone.
    static const QRegularExpression placeholder("\\$entry\\((.+?)\\)\\$");
    const auto match = placeholder.match(text);
    const KDomainMgr* const domains = match.hasMatch() ? domainMgr() : nullptr;
    if (!domains)
        return false;
    // The result is true even if the address put in is empty.
    text.replace(match.capturedStart(), match.capturedLength(), domains->getDomainUrl(match.captured(1)));
    return true;
}

} // namespace corvane
