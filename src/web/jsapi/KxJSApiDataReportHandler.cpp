#include "web/jsapi/KxJSApiDataReportHandler.h"

#include "core/KCoreApplication.h"
#include "services/remoteconfig/KTesselData.h"
#include "services/remoteconfig/RemoteRules.h"
#include "services/telemetry/KDcInfoC.h"
#include "web/bridge/dispatch/KxWebViewAsynJSObject.h"
#include "web/bridge/dispatch/KxWebViewJSContext.h"
#include "web/bridge/dispatch/PageNamespace.h"

#include <json/json.h>

#include <QUrl>

namespace {

const corvane::PageNamespace report("common.report", corvane::createHandler<KxJSApiDataReportHandler>);

void setCallStatus(KxWebViewJSContext& context, const char* problem)
{
    context.m_result["callstatus"] = problem ? "failed" : "ok";
    context.m_result["errormsg"] = problem ? problem : "";
}

bool isMultiAppTokenSwitchOn()
{
    constexpr qint64 Group = 57149;
    const QSharedPointer<KTesselData> module = corvane::firstRemoteModule(Group);
    return module && module->valuesToJsonValue()["multi_apptoken_switch"].toVariant().toBool();
}

// Returns the report's attributes from an object or from a list of "attribute" and "value".
KDcInfoC::Values attributesFrom(const QVariant& content)
{
    KDcInfoC::Values attributes;
    const QVariantMap object = content.toMap();
    for (auto member = object.begin(); member != object.end(); ++member)
        attributes.insert(member.key(), member->toString());
    for (const QVariant& element : content.toList()) {
        const QVariantMap pair = element.toMap();
        if (!pair.isEmpty())
            attributes.insert(pair["attribute"].toString(), pair["value"].toString());
    }
    return attributes;
}

// Returns the report's attributes. Reports of other sites' pages also contain the page's host.
KDcInfoC::Values attributesOf(const KxWebViewAsynJSObject& page, const QVariant& content)
{
    KDcInfoC::Values attributes = attributesFrom(content);
    const QUrl stranger = page.callingStranger();
    if (!stranger.isEmpty())
        attributes["page_host"] = stranger.host();
    return attributes;
}

KDcProbability probabilityFrom(const QVariant& number)
{
    const int wanted = number.toInt();
    return wanted == KDcOneUserIn100 || wanted == KDcOneUserIn1000 ? KDcProbability(wanted) : KDcEveryUser;
}

} // namespace

void KxJSApiDataReportHandler::dataWarehouseSend(KxWebViewJSContext& context)
{
    KDcInfoC* const reports = KDcInfoC::instance();
    const QVariantMap parameters = parseContextArgs(context, true);
    const QString name = parameters["eventName"].toString();
    if (!reports || name.isEmpty())
        return setCallStatus(context, reports ? "eventName is empty" : "vizozo not exist");
    reports->postGeneralEvent(name, attributesOf(*jsObject(), parameters["content"]), 0, 0,
                              probabilityFrom(parameters["prob"]));
    setCallStatus(context, nullptr);
}

void KxJSApiDataReportHandler::dataWarehouseSendByAppToken(KxWebViewJSContext& context)
{
    KDcInfoC* const reports = KDcInfoC::instance();
    const QVariantMap parameters = parseContextArgs(context, true);
    const QString name = parameters["eventName"].toString();
    const QString token = parameters["appToken"].toString();
    const char* const problem = !isMultiAppTokenSwitchOn() ? "The switch of multi app token function is off"
                                : !reports                 ? "vizozo not exist"
                                : name.isEmpty()           ? "eventName is empty"
                                : token.isEmpty()          ? "app token is empty"
                                                           : nullptr;
    if (problem)
        return setCallStatus(context, problem);
    context.m_result["isvizozopostevent"] =
        reports->postGeneralEventByAppToken(name, attributesOf(*jsObject(), parameters["content"]), token, 0,
                                            0, probabilityFrom(parameters["prob"]));
    setCallStatus(context, nullptr);
}

#include "moc_KxJSApiDataReportHandler.cpp"
