#include "web/jsapi/util/KxJSApiUtilPrivate.h"

#include "web/bridge/dispatch/KxWebViewJSContext.h"
#include "web/jsapi/HandlerUtilities.h"
#include "web/jsapi/SMBIOS.h"

#include <json/json.h>

void KxJSApiUtilHandler::getSmbiosInfo(KxWebViewJSContext& context)
{
    static const QMap<QString, QString SMBIOS::*> fields = {
        {"sysManufactor", &SMBIOS::systemManufacturer},
        {"sysProductName", &SMBIOS::systemProductName},
        {"boardManufactor", &SMBIOS::boardManufacturer},
        {"boardProductName", &SMBIOS::boardProduct},
    };
    const QString type = parseContextArgs(context, true)["infoType"].toString();
    if (type.isEmpty())
        return corvane::refuseCall(context);
    const QString value = fields.contains(type) ? SMBIOS::instance().*fields[type] : QString();
    context.m_result["result"] = value.toStdString();
    if (value.isNull()) {
        context.m_result["callstatus"] = "error";
        context.m_result["errormsg"] = fields.contains(type) ? "" : "infoType error";
    }
}
