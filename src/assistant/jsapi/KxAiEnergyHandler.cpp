#include "assistant/jsapi/KxAiEnergyHandlerPrivate.h"
#include "platform/krt/info.h"
#include "platform/krt/kcmc.h"
#include "platform/krt/krt.h"
#include "plugins/instance/KPlugin.h"
#include "plugins/manager/PluginFiles.h"
#include "services/account/AccountClient.h"
#include "services/account/KAccountSdkProxy.h"
#include "services/account/privileges/KPrivilegeResource.h"
#include "web/bridge/dispatch/PageNamespace.h"

#include <json/json.h>

using kacctoutsdk::KAccountSdkProxy;

namespace {

// Available to the suite's own pages only, because the points are the user's and lead to purchases.
const corvane::PageNamespace points("common.aienergy", corvane::createHandler<KxAiEnergyHandler>);

const QString NoticeEvent = QStringLiteral("notityShowConsumeTip");

QString pluginVersion()
{
    static QString version;
    if (const KPlugin* const plugin = version.isEmpty() ? findPlugin("corvane") : nullptr)
        version = plugin->getProp("version").toString();
    return version;
}

} // namespace

KxAiEnergyHandler::KxAiEnergyHandler(QObject* parent, KxWebViewAsynJSObject* jsObject)
    : KxWebViewJSApiHandler(parent, jsObject)
    , d(std::make_unique<Private>(jsObject))
{
    if (const KAccountSdkProxy* const account = corvane::accountSdk()) {
        connect(account, &KAccountSdkProxy::privilegeInfoChangedWithDetail, this,
                &KxAiEnergyHandler::onNotifyShowConsumeTip);
    }
}

KxAiEnergyHandler::~KxAiEnergyHandler() = default;

// Reads the parameters. Returns false if there are none or the page hasn't passed a callback.
bool KxAiEnergyHandler::parseCallArgs(KxWebViewJSContext& context, QVariantMap& parameters)
{
    parameters = parseContextArgs(context, true);
    return !parameters.isEmpty() && !corvane::PageCallback::of(context).isEmpty();
}

void KxAiEnergyHandler::getOrRinConfig(KxWebViewJSContext& context)
{
    QVariantMap parameters;
    if (!parseCallArgs(context, parameters))
        return;
    d->position = parameters["show_position"].toString();
    d->configurationCallback = corvane::PageCallback::of(context);
    KPrivilegeResource::getOrRinConfigAsync(
        krt::kcmc::value("Assistant", "PointsAdCode"), "ai_task_pane", this,
        [self = QPointer<KxAiEnergyHandler>(this)](OrRinStatus status,
                                                   const QList<QJsonObject>& configurations) {
            if (self)
                self->onOrRinConfigReceived(status, configurations);
        });
}

void KxAiEnergyHandler::updatePrivilegeInfo(KxWebViewJSContext& context)
{
    QVariantMap parameters;
    if (!parseCallArgs(context, parameters))
        return;
    const QString requestType = parameters["requestType"].toString();
    if (requestType.isEmpty())
        return publishPrivilegeResult({{"msg", "requestType is invalid"}}, Mode::Query);
    if (requestType != "query")
        return queryPrivileges(Mode::Notify);
    d->privilegeCallback = corvane::PageCallback::of(context);
    queryPrivileges(Mode::Query);
}

void KxAiEnergyHandler::queryPrivileges(Mode mode)
{
    const KAccountSdkProxy* const sdk = corvane::accountSdk();
    kacctoutsdk::IAccount* const account = sdk ? sdk->getAccount({}) : nullptr;
    kacctoutsdk::IAccountPrivilege* const service = account ? account->privilegeService() : nullptr;
    if (!service)
        return;
    const auto answer = [self = QPointer<KxAiEnergyHandler>(this),
                         mode](QObject*, const QMap<QString, kacctoutsdk::_PrivilegeInfo>& privileges) {
        if (self)
            self->onPrivilegesReceived(mode, privileges);
    };
    service->getPrivilegeInfo({"ai_points_cn", "ai_dom_pdf", "ai_dom_vek", "ai_dom_vorn", "ai_dom_plix"},
                              this, answer);
}

// Checks the points only if a page listens. Otherwise, a message that is shown only once would be lost.
void KxAiEnergyHandler::onNotifyShowConsumeTip()
{
    if (d->listeners.contains(NoticeEvent))
        queryPrivileges(Mode::Notify);
}

void KxAiEnergyHandler::publishPrivilegeResult(const QVariantMap& result, Mode mode)
{
    const QJsonObject answer{{"result", QJsonObject::fromVariantMap(result)}, {"callstatus", "ok"}};
    if (mode == Mode::Query)
        d->privilegeCallback.call(jsObject(), answer);
    else if (jsObject())
        d->listeners.call(NoticeEvent, JsonHelper::convertQJsonToString(answer));
}

void KxAiEnergyHandler::addEventListener(KxWebViewJSContext& context)
{
    const QVariantMap parameters = parseContextArgs(context, false);
    const QString eventName = parameters["eventName"].toString();
    if (!eventName.isEmpty())
        d->listeners.add(eventName, parameters["callbackName"].toString(), context.isResultBase64());
}

void KxAiEnergyHandler::removeEventListener(KxWebViewJSContext& context)
{
    const QString eventName = parseContextArgs(context, false)["eventName"].toString();
    context.m_result["removedCount"] = d->listeners.remove(eventName);
}

void KxAiEnergyHandler::openCustomConfigDialog(KxWebViewJSContext& context)
{
    QVariantMap parameters;
    if (!parseCallArgs(context, parameters) || !jsObject())
        return;
    const auto callback = corvane::PageCallback::of(context);
    const QString dialog = parameters["DlgType"].toString();
    if (dialog.isEmpty())
        return callback.call(jsObject(), {{"result", QJsonObject()}, {"callstatus", "error"}});
    d->dialogCallback = callback;
    if (dialog == "payDlg")
        openPayDialog();
    else if (dialog == "privilegeDlg")
        openConfiguredDialog(d->clickInfo, "privilegeDialog");
    else if (dialog == "consumeDlg")
        openConfiguredDialog(d->limitBtn, "consumeDialog");
}

void KxAiEnergyHandler::openPayDialog()
{
    corvane::offerPurchase(d->hoverInfo);
    publishCollectInfo({{"energy_action", "hover"}, {"button_name", "pay"}, {"next_page", "pay_page"}});
}

void KxAiEnergyHandler::openConfiguredDialog(const QVariantMap& configuration, const QString& dialogName)
{
    enum Control { Purchase = 1, InnerPage = 2, PagesOwnTab = 3 };

    const bool isNotice = dialogName == "consumeDialog";
    const int control = configuration[isNotice ? "value_btn_ctrl" : "click_control"].toInt();
    const QString link = configuration[isNotice ? "value_btn_url" : "url"].toString();
    if (d->orrinConfig.isEmpty() || link.isEmpty())
        return publishPrivilegeResult({{"msg", "jumpUrl or config from orrin is empty"}}, Mode::Query);

    QVariantMap record{{"energy_action", isNotice ? "tips_show" : "show"},
                       {"button_name", isNotice ? "pay" : "energy_icon"}};
    switch (control) {
    case Purchase:
        corvane::offerPurchase(configuration);
        record["next_page"] = "pay_page";
        break;
    case InnerPage: {
        const QVariantMap page{
            {"height", configuration["height"]}, {"width", configuration["width"]}, {"link", link}};
        KPrivilegeResource::afterClickOrRinInfo(
            QJsonObject::fromVariantMap({{"button_text", configuration["value_btn_text"]},
                                         {"jump_type", "innerurl"},
                                         {"innerurl", page}}));
        record["next_page"] = "frame_url";
        break;
    }
    case PagesOwnTab:
        record["jump_url"] = link;
        record["next_page"] = "tab_url";
        break;
    default:
        break;
    }
    publishCollectInfo(record);
}

void KxAiEnergyHandler::publishCollectInfo(QVariantMap record)
{
    fillCollectInfo(record);
    const QJsonObject result{{"collectInfo", QJsonObject::fromVariantMap(record)}};
    d->dialogCallback.call(jsObject(), {{"result", result}, {"callstatus", "ok"}});
}

void KxAiEnergyHandler::fillCollectInfo(QVariantMap& record) const
{
    record["comp"] = krt::appName();
    record["ai_type"] = "AI_assistant";
    record["page_name"] = "ai_energy";
    record["open_position"] = d->position;
    record["page_type"] = "bubble";
    record["energy_value"] = QString::number(d->remaining());
    record["energy_value_count"] = QString::number(d->total);
    record["energy_value_percent"] = d->energyRatio;
    record["framework"] = krt::info::version();
    record["plugin_version "] = pluginVersion(); // pages expect the space in the name
}

#include "moc_KxAiEnergyHandler.cpp"
