#include "web/jsapi/KxJSApiWebNotifyHandler.h"

#include "ui/theme/KDrawHelperColorStrings.h"
#include "web/bridge/dispatch/KxWebViewJSContext.h"
#include "web/bridge/dispatch/PageNamespace.h"

#include <json/json.h>

#include <QColor>

namespace {

const corvane::PageNamespace notifications("common.webnotify",
                                           corvane::createHandler<KxJSApiWebNotifyHandler>);

} // namespace

void KxJSApiWebNotifyHandler::notify(KxWebViewJSContext& context)
{
    const QVariantMap parameters = parseContextArgs(context, true);
    const QString name = parameters["notifyName"].toString();
    if (parameters.isEmpty())
        context.m_result["errormsg"] = "input json invalid";
    else if (name.isEmpty())
        context.m_result["errormsg"] = "notify name empty";
    else if (!routeNotify(name, parameters["data"].toMap()))
        context.m_result["errormsg"] = "notify invalid";
    context.setDefaultPublishResult(true);
}

bool KxJSApiWebNotifyHandler::routeNotify(const QString& name, const QVariantMap& data)
{
    bool modal = false;
    QColor maskColor(Qt::transparent);
    if (name.compare("notify.modal.status", Qt::CaseInsensitive) != 0 ||
        !parseModalStatus(data, modal, maskColor))
        return false;
    Q_EMIT modalStatusNotified(modal, maskColor);
    return true;
}

bool KxJSApiWebNotifyHandler::parseModalStatus(const QVariantMap& data, bool& modal, QColor& maskColor) const
{
    if (!data.contains("modal"))
        return false;
    modal = data["modal"].toInt() > 0;
    if (data.contains("maskColor"))
        maskColor = KDrawHelper::cssRgbaToColor(data["maskColor"].toString());
    return true;
}

#include "moc_KxJSApiWebNotifyHandler.cpp"
