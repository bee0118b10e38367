#include "core/ServiceDomains.h"

#include "core/KCoreApplication.h"
#include "services/domains/KDomainMgr.h"

#include <QRegularExpression>

namespace corvane {

KDomainMgr* domainMgr()
{
    auto* const application = corvane::application();
    return application ? application->getDomainMgr() : nullptr;
}

bool replaceEntryUrl(QString& text)
{
    static const QRegularExpression placeholder("\\$entry\\((.+?)\\)\\$");
    const auto match = placeholder.match(text);
    const KDomainMgr* const domains = match.hasMatch() ? domainMgr() : nullptr;
    if (!domains)
        return false;
    text.replace(match.capturedStart(), match.capturedLength(), domains->getDomainUrl(match.captured(1)));
    return true;
}

} // namespace corvane
