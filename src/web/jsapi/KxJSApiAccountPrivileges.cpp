#include "runtime/JsonHelper.h"
#include "services/account/AccountInterfaces.h"
#include "web/bridge/dispatch/KxWebViewAsynJSObject.h"
#include "web/bridge/dispatch/KxWebViewJSContext.h"
#include "web/jsapi/KxJSApiAccountPrivate.h"

#include <json/json.h>

#include <QJsonArray>
#include <QPointer>

// The user's privileges and purchases, from the account add-on.

using kacctoutsdk::IAccountPrivilege;

namespace {

// Writes a refusal of the add-on into the context's result. 0 isn't a refusal; then the add-on calls back
// later.
void answerRefusal(KxWebViewJSContext& context, int code, const char* message)
{
    if (code == 0)
        return;
    context.m_result["code"] = code;
    refuseAccountCall(context, "error", message);
}

QJsonArray toList(const QList<kacctoutsdk::PrivilegeChangeInfo>& changes)
{
    QJsonArray list;
    for (const kacctoutsdk::PrivilegeChangeInfo& change : changes)
        list << QJsonObject{{"id", change.id}, {"type", change.type}};
    return list;
}

} // namespace

IAccountPrivilege* KxJSApiAccountHandler::privileges(KxWebViewJSContext& context)
{
    kacctoutsdk::IAccount* const current = account();
    IAccountPrivilege* const service = current ? current->privilegeService() : nullptr;
    if (!service)
        refuseAccountCall(context, "error", "account privileges sdk is nullptr");
    return service;
}

KxJSApiAccountHandler::JsonCallback KxJSApiAccountHandler::answerLater(const KxWebViewJSContext& context)
{
    // The page can be closed before the result arrives.
    return [guard = QPointer<KxJSApiAccountHandler>(this), context](int status, QJsonObject answer) {
        if (!guard)
            return;
        answer["code"] = status;
        answer["callstatus"] = "ok";
        KxWebViewJSContext call = context;
        call.m_result = JsonHelper::convertQJsonToJsonCpp(answer);
        guard->jsObject()->publishResult(call);
    };
}

void KxJSApiAccountHandler::getPrivilegeInfo(KxWebViewJSContext& context)
{
    IAccountPrivilege* const service = privileges(context);
    if (!service)
        return;
    const QStringList ids = parseContextArgs(context, false)["privilege_ids"].toStringList();
    if (ids.isEmpty())
        return refuseAccountCall(context, "error", "params 'privilege_ids' is Empty");
    const auto answer = [publish = answerLater(context)](QObject*, const auto& privileges) {
        QJsonObject values;
        for (const kacctoutsdk::_PrivilegeInfo& privilege : privileges)
            values[privilege.name] = QJsonObject{{"value", privilege.value},
                                                 {"consumed", privilege.consumed},
                                                 {"cache_available", privilege.isCacheAvailable},
                                                 {"expire_time", privilege.expireTime.toSecsSinceEpoch()}};
        publish(0, {{"data", QJsonObject{{"privileges", values}}}});
    };
    answerRefusal(context, service->getPrivilegeInfo(ids, this, answer), "get privilege infos failed");
}

void KxJSApiAccountHandler::getPrivilegeEffected(KxWebViewJSContext& context)
{
    IAccountPrivilege* const service = privileges(context);
    if (!service)
        return;
    const QString id = parseContextArgs(context, false)["privilege_id"].toString();
    if (id.isEmpty())
        return refuseAccountCall(context, "error", "params 'privilege_id' is empty");
    answerRefusal(context, service->getPrivilegeEffected(id, this, answerLater(context)),
                  "get privilege detail info fail");
}

void KxJSApiAccountHandler::listUserConsumedFlow(KxWebViewJSContext& context)
{
    if (IAccountPrivilege* const service = privileges(context))
        answerRefusal(
            context,
            service->listUserConsumedFlow(parseContextArgs(context, false), this, answerLater(context)),
            "get user consumed flow info fail");
}

void KxJSApiAccountHandler::listPrivilegeConsumedFlow(KxWebViewJSContext& context)
{
    IAccountPrivilege* const service = privileges(context);
    if (!service)
        return;
    QVariantMap parameters = parseContextArgs(context, false);
    const QStringList ids = parameters["privilege_ids"].toStringList();
    if (ids.isEmpty())
        return refuseAccountCall(context, "error", "params 'privilege_ids' is empty");
    parameters["privilege_ids"] = ids.join(',');
    answerRefusal(context, service->listPrivilegeConsumedFlow(parameters, this, answerLater(context)),
                  "get privilege consumed flow info fail");
}

void KxJSApiAccountHandler::getMerchandises(KxWebViewJSContext& context)
{
    IAccountPrivilege* const service = privileges(context);
    if (!service)
        return;
    kacctoutsdk::PurchaseInfo purchases;
    if (const int code = service->getMerchandises(purchases))
        return answerRefusal(context, code, "get all purchase info fail");
    QJsonArray merchandises;
    for (const kacctoutsdk::MerchandiseInfo& merchandise : purchases.merchandises)
        merchandises << QJsonObject{{"sku_key", merchandise.skuKey},
                                    {"type", merchandise.type},
                                    {"name", merchandise.name},
                                    {"expire_time", merchandise.expireTime.toSecsSinceEpoch()},
                                    {"effect_time", merchandise.effectTime.toSecsSinceEpoch()}};
    context.m_result["code"] = 0;
    context.m_result["data"] = JsonHelper::convertQJsonToJsonCpp(QJsonObject{
        {"merchandises", merchandises}, {"server_time", purchases.serverTime.toSecsSinceEpoch()}});
}

void KxJSApiAccountHandler::onPrivilegeInfoChanged()
{
    tell("event.account.privilegechanged", {{"callstatus", "ok"}});
}

void KxJSApiAccountHandler::onPrivilegeInfoDetailChanged(
    const QList<kacctoutsdk::PrivilegeChangeInfo>& privileges,
    const QList<kacctoutsdk::PrivilegeChangeInfo>& merchandises)
{
    tell("event.account.privilegedetailchanged",
         {{"privilege", toList(privileges)}, {"sku", toList(merchandises)}});
}
