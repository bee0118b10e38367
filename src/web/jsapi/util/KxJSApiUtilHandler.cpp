#include "web/jsapi/util/KxJSApiUtilPrivate.h"

#include "platform/AddressForLog.h"
#include "platform/download/KDownloadErrorInfo.h"
#include "platform/download/KDownloadTask.h"
#include "platform/krt/kcc.h"
#include "platform/krt/kcmc.h"
#include "platform/krt/product.h"
#include "runtime/JsonHelper.h"
#include "services/telemetry/KDcInfoC.h"
#include "web/bridge/dispatch/ConvertJsonHelper.h"
#include "web/bridge/dispatch/KxWebViewAsynJSObject.h"
#include "web/bridge/dispatch/KxWebViewJSContext.h"
#include "web/bridge/dispatch/PageLimits.h"
#include "web/bridge/dispatch/PageNamespace.h"
#include "web/bridge/dispatch/PageTrust.h"
#include "web/engine/JavaScriptText.h"
#include "web/engine/KxWebViewJsApiRunner.h"
#include "web/jsapi/HandlerUtilities.h"
#include "web/jsapi/KxJSApiEventHandler.h"
#include "web/jsapi/uploads/UploadCache.h"

#include <json/json.h>

#include <QUrl>

namespace {

const corvane::PageNamespace util("common.util", corvane::createHandler<KxJSApiUtilHandler>);

// Returns the place of the switch that the page has chosen. Missing members have their default values.
krt::product::KRTRegInfo placeOf(const QVariantMap& wanted)
{
    krt::product::KRTRegInfo place;
    place.application = wanted.value("application", place.application).toString();
    place.organization = wanted.value("organization", place.organization).toString();
    place.format = QSettings::Format(wanted.value("format", int(place.format)).toInt());
    place.settingScope = QSettings::Scope(wanted.value("settingScope", int(place.settingScope)).toInt());
    if (wanted.contains("groupNames"))
        place.groupNames = wanted["groupNames"].toStringList();
    return place;
}

} // namespace

KxJSApiUtilHandler::KxJSApiUtilHandler(QObject* parent, KxWebViewAsynJSObject* jsObject)
    : KxWebViewJSApiHandler(parent, jsObject)
    , d(std::make_unique<Private>(jsObject ? &jsObject->chosenPaths() : nullptr))
{
    perApplication<UploadCache>();
}

KxJSApiUtilHandler::~KxJSApiUtilHandler() = default;

void KxJSApiUtilHandler::getUtilApiVersion(KxWebViewJSContext& context)
{
    context.m_result["result"] = "1.2";
}

void KxJSApiUtilHandler::getBrowserInfo(KxWebViewJSContext& context)
{
    if (KxWebViewAsynJSObject* const page = jsObject())
        page->getBrowserInfo(context);
}

void KxJSApiUtilHandler::support(KxWebViewJSContext& context)
{
    const QString method = parseContextArgs(context, true)["api"].toString();
    KxWebViewAsynJSObject* const page = jsObject();
    context.m_result["result"] = page && page->handleMethod(method, context, false);
}

void KxJSApiUtilHandler::isSupported(KxWebViewJSContext& context)
{
    const QVariantMap parameters = parseContextArgs(context, true);
    const QString feature = parameters["CollaborativeSwitch"].toString();
    if (parameters.isEmpty())
        context.m_result["errormsg"] = "input json param invalid";
    else if (feature.isEmpty())
        context.m_result["errormsg"] = "param is empty";
    else
        context.m_result["result"] = krt::kcmc::support(feature);
}

void KxJSApiUtilHandler::querySupportInterface(KxWebViewJSContext& context)
{
    context.m_result["result"].append("createDesktopShortCutByOriginArgument");
}

void KxJSApiUtilHandler::getFuncSwitchState(KxWebViewJSContext& context)
{
    const QVariantMap parameters = parseContextArgs(context, true);
    if (parameters.isEmpty())
        return corvane::refuseCall(context);
    const bool hasPlace = parameters.contains("regInfo");
    context.m_result["funcState"] = krt::product::getFuncSwitchState(
        parameters["funcName"].toString(), parameters.value("regDefaultValue", !hasPlace).toBool(),
        placeOf(parameters["regInfo"].toMap()));
}

void KxJSApiUtilHandler::getEntryControlStatus(KxWebViewJSContext& context)
{
    const QString position = parseContextArgs(context, true)["entryPosition"].toString();
    context.m_result["entryPosition"] = position.toStdString();
    context.m_result["result"] = krt::kentrycontrol::isEntryNeedHide(position);
}

void KxJSApiUtilHandler::getEntryControlStatusList(KxWebViewJSContext& context)
{
    QJsonObject hidden;
    for (const QString& position : parseContextArgs(context, true)["entryPositions"].toStringList())
        hidden[position] = krt::kentrycontrol::isEntryNeedHide(position);
    context.m_result["result"] = JsonHelper::convertQJsonToJsonCpp(hidden);
}

bool KxJSApiUtilHandler::isRiskReport()
{
    static const bool isOn = krt::kcc::value("vekoffice/common/jsapi/report", true).toBool();
    return isOn;
}

void KxJSApiUtilHandler::reportRisk(const QString& function, const QString& file, QMap<QString, QString> more)
{
    KxWebViewJsApiRunner* const view = container();
    more["api"] = function;
    more["file"] = file;
    more["biz_url"] = view ? platform::addressForLog(view->getMainFrameLoadedUrl()) : QString();
    if (KDcInfoC* const reports = KDcInfoC::instance())
        reports->postGeneralEvent("stability_jsapi_risk", more);
}

bool KxJSApiUtilHandler::hasManyTransfers() const
{
    return !jsObject()->callingStranger().isEmpty() &&
           findChildren<KDownloadTask*>().size() >= corvane::limits::MostTransfers;
}

bool KxJSApiUtilHandler::isTransferOf(const QString& id, const QUrl& page) const
{
    return id.isEmpty() || corvane::mayOpenEachOther(d->transferPages.value(id), page);
}

void KxJSApiUtilHandler::tellOfTransfer(const QString& id, const QString& event,
                                        std::initializer_list<std::pair<const char*, QVariant>> members)
{
    if (container() && isTransferOf(id, container()->getMainFrameLoadedUrl()))
        tellPage(event, members);
}

void KxJSApiUtilHandler::tellOfFailure(const QString& id, const QString& event,
                                       const KDownloadErrorInfo& error)
{
    // The server can be one that the page itself can't reach, because downloads follow redirections.
    const bool isSecret = error.errorCode == KDownloadErrorInfo::Refused &&
                          jsObject()->getSecurityLevel() != KxWebViewSecurity_Own;
    tellOfTransfer(id, event,
                   {{"id", id},
                    {"errorMsg", isSecret ? "the server has refused the transfer" : error.description},
                    {"errorCode", error.errorCode}});
}

void KxJSApiUtilHandler::tellPage(const QString& event, const QString& text)
{
    corvane::tellPage(*this, event, text);
}

void KxJSApiUtilHandler::tellPage(const QString& event,
                                  std::initializer_list<std::pair<const char*, QVariant>> members)
{
    QStringList texts;
    for (const auto& [name, value] : members) {
        const bool isText = value.userType() == QMetaType::QString;
        texts << '"' + QString(name) + "\": " +
                     (isText ? corvane::javaScriptLiteral(value.toString())
                             : QString::number(value.toDouble(), 'g', 6));
    }
    tellPage(event, '{' + texts.join(", ") + '}');
}

#include "moc_KxJSApiUtilHandler.cpp"
