#include "services/domains/KDomainMgr.h"
#include "services/domains/ServiceDomains.h"
#include "services/domains/UrlDomains.h"
#include "web/bridge/dispatch/KxWebViewJSContext.h"
#include "web/jsapi/HandlerUtilities.h"
#include "web/jsapi/KxJSApiNetworkHandler.h"

#include <json/json.h>

#include <QRandomGenerator>

// The addresses of the suite's services, which pages request by name.

namespace {

QStringList namesIn(const QVariant& value)
{
    QStringList names = value.toStringList();
    names.removeAll(QString());
    return names;
}

bool isList(const QVariant& value)
{
    return value.userType() == QMetaType::QVariantList;
}

} // namespace

void KxJSApiNetworkHandler::getDomainUrl(KxWebViewJSContext& context)
{
    const KDomainMgr* const domains = corvane::domainMgr();
    const QVariantMap parameters = parseContextArgs(context, true);
    const QVariant service = parameters["service"];
    if (!domains)
        return;
    if (isList(service)) {
        QVariantMap urls;
        for (const QString& name : namesIn(service))
            urls.insert(name, domains->getDomainUrl(name));
        context.m_result["domain"] = corvane::toJsonObject(urls);
        return;
    }
    const QString name = service.toString();
    const QStringList nodes = namesIn(parameters["node"]);
    const bool isNodeWanted = isList(parameters["node"]);
    if (name.isEmpty() || (isNodeWanted && nodes.isEmpty()))
        return;
    // A random one, so that the pages are spread over all nodes.
    const QString url =
        isNodeWanted ? domains->getDomainUrl(name, nodes[QRandomGenerator::global()->bounded(nodes.size())])
                     : domains->getDomainUrl(name);
    context.m_result["domain"] = url.toStdString();
}

void KxJSApiNetworkHandler::getDomainIntranet(KxWebViewJSContext& context)
{
    if (const KDomainMgr* const domains = corvane::domainMgr())
        context.m_result["isIntranet"] = domains->isIntranet();
}

void KxJSApiNetworkHandler::getDomainFromUrl(KxWebViewJSContext& context)
{
    const KDomainMgr* const domains = corvane::domainMgr();
    const QVariantMap parameters = parseContextArgs(context, true);
    QVariantMap found;
    if (domains) {
        for (const QString& name : namesIn(parameters["services"]))
            found.insert(name, corvane::getDomainFromUrl(domains->getDomainUrl(name)));
    }
    for (const QString& url : namesIn(parameters["urls"]))
        found.insert(url, corvane::getDomainFromUrl(url));
    context.m_result["domain"] = corvane::toJsonObject(found);
}
