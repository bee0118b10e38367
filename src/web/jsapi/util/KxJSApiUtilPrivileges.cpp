#include "ui/icons/IconPictures.h"
#include "web/jsapi/util/KxJSApiUtilPrivate.h"

#include "services/account/privileges/KPrivilegeResource.h"
#include "ui/draw/Scaling.h"
#include "web/bridge/dispatch/KxWebViewJSContext.h"
#include "web/jsapi/HandlerUtilities.h"

#include <json/json.h>

// The texts and icons of memberships, as the program itself shows them.

namespace {

// Limited, because pages of all sites can request images, which take memory and time.
constexpr int LargestSide = 512;

} // namespace

void KxJSApiUtilHandler::getPrivilegeSwitch(KxWebViewJSContext& context)
{
    context.m_result["result"] =
        KPrivilegeResource::isSwitchOn(context.getMap("params")["realTime"].toBool());
}

void KxJSApiUtilHandler::getPrivilegeText(KxWebViewJSContext& context)
{
    const QString id = parseContextArgs(context, true)["id"].toString();
    if (id.isEmpty())
        return corvane::refuseCall(context, "Empty id!");
    context.m_result["result"] = KPrivilegeResource::getCommonText(id).toStdString();
}

void KxJSApiUtilHandler::getPrivilegeIcon(KxWebViewJSContext& context)
{
    static const QMap<QString, QIcon::Mode> modes = {{"", QIcon::Normal},
                                                     {"normal", QIcon::Normal},
                                                     {"hover", QIcon::Active},
                                                     {"click", QIcon::Selected},
                                                     {"disable", QIcon::Disabled}};
    const QVariantMap parameters = parseContextArgs(context, true);
    const QString name = parameters["name"].toString();
    const QString mode = parameters["mode"].toString();
    if (name.isEmpty())
        return corvane::refuseCall(context, "Empty name!");
    QSize size(parameters["width"].toInt(), parameters["height"].toInt());
    if (size.isEmpty())
        size = QSize(parameters["size"].toInt(), parameters["size"].toInt());
    if (size.isEmpty() || std::max(size.width(), size.height()) > LargestSide)
        return corvane::refuseCall(context, "Invalid size!");
    if (!modes.contains(mode))
        return corvane::refuseCall(context, "Invalid mode!");
    const QPixmap picture = iconPixels(KPrivilegeResource::getCommonIcon(name),
                                       Scaling::dpiScaledSize(size.width(), size.height()), modes[mode]);
    if (picture.isNull())
        return corvane::refuseCall(context, "Icon not found!");
    context.m_result["result"] = corvane::pictureAddress(picture).toStdString();
}
