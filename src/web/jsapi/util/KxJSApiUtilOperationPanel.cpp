#include "web/jsapi/util/KxJSApiUtilPrivate.h"

#include "core/AddOnFunction.h"
#include "core/KLibraries.h"
#include "web/bridge/dispatch/KxWebViewAsynJSObject.h"
#include "web/bridge/dispatch/KxWebViewJSContext.h"
#include "web/jsapi/AppOperationPanel.h"
#include "web/jsapi/HandlerUtilities.h"
#include "web/jsapi/PageDialogs.h"

#include <json/json.h>

namespace {

// Returns the add-on's manager, or null. The library stays loaded, because its panels can still be open.
IAppOperationPanelMgr* panelManager()
{
    static QSharedPointer<QLibrary> library;
    library = KLibraries::holdAddOn("kprivilegeresource");
    const auto get =
        corvane::functionOf<decltype(&GetAppOperationPanelMgr)>(library, "GetAppOperationPanelMgr");
    return get ? get() : nullptr;
}

} // namespace

void KxJSApiUtilHandler::showOperationPanel(KxWebViewJSContext& context)
{
    static const QMap<QString, int> tipTimes = {{"default", AppOperationPanelParam::UsualTime},
                                                {"pay", AppOperationPanelParam::PaymentTime}};
    const QVariantMap parameters = parseContextArgs(context, true);
    const auto text = [&](const char* name) { return parameters[name].toString(); };
    IAppOperationPanelMgr* const panels = panelManager();
    const char* const problem = !panels                               ? "get mgr failed"
                                : text("channelCode").isEmpty()       ? "channel code is empty"
                                : text("tipTime").isEmpty()           ? "tipTime is empty"
                                : !tipTimes.contains(text("tipTime")) ? "tipTime is invalid"
                                : !corvane::pageView(*this)           ? "parentWgt is null"
                                                                      : nullptr;
    if (problem)
        return corvane::refuseCall(context, problem);
    AppOperationPanelParam panel;
    panel.channelCode = text("channelCode");
    panel.tipTime = tipTimes[text("tipTime")];
    panel.src = text("src");
    panel.appid = text("appid");
    panel.funcName = text("funcName");
    panel.payment = {text("payPosition"), text("component"), text("payConfig"), text("csource")};
    panel.filter = parameters["orrinFilter"].toMap();
    panel.modal = parameters["modal"].toBool();
    for (const char* const name : {"textReplaceMap", "extraCollectInfo"}) {
        if (parameters.contains(name))
            panel.extra.insert(name, parameters[name]);
    }
    panel.parent = corvane::pageView(*this);
    panel.receiver = this;
    panel.callback = [self = QPointer<KxJSApiUtilHandler>(this), call = context](const QString& channelCode,
                                                                                 int result) {
        if (!self || !self->jsObject())
            return;
        KxWebViewJSContext answer(call);
        answer.m_result["result"]["channelCode"] = channelCode.toStdString();
        answer.m_result["result"]["result"] = result;
        self->jsObject()->publishResult(answer);
    };
    panels->show(panel);
}
