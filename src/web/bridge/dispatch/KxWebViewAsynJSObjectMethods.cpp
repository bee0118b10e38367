#include "web/bridge/dispatch/KxWebViewAsynJSObject.h"

#include "core/Capabilities.h"
#include "core/KCoreApplication.h"
#include "desktop/KOnlineFileConfigMgr.h"
#include "platform/krt/configs.h"
#include "platform/krt/i18n.h"
#include "platform/krt/kcmc.h"
#include "platform/krt/product.h"
#include "runtime/JsonHelper.h"
#include "ui/draw/DesignPixels.h"
#include "ui/icons/IconPictures.h"
#include "ui/icons/KDrawHelperIcon.h"
#include "web/bridge/dispatch/KxWebViewJSContext.h"
#include "web/jsapi/HandlerUtilities.h"

#include <QFileInfo>
#include <QIcon>

#include <json/json.h>

// The methods without a namespace.

namespace {

constexpr int DefaultIconSize = 24;
// Pages choose the size, and the memory for an image grows with its square.
constexpr int LargestIconSize = 512;

constexpr int SmallIcon = 16;
constexpr int LargeIcon = 24;

KOnlineFileConfigMgr* onlineFiles()
{
    KCoreApplication* const application = corvane::application();
    return application ? application->onlineFileConfigMgr() : nullptr;
}

// Returns the icon of a file type. Files that are opened online have icons of their own in two sizes.
QIcon fileIcon(const QString& suffix, int resourceSize)
{
    QIcon icon;
    if (KOnlineFileConfigMgr* const online = onlineFiles()) {
        if (resourceSize == LargeIcon)
            icon = online->GetFileSvg24IconFromMap(suffix);
        else if (resourceSize == SmallIcon)
            icon = online->GetFileSvgIconFromMap(suffix);
    }
    return icon.isNull() ? KDrawHelper::loadFileIconBySuffix(suffix, false, true) : icon;
}

// Returns the parameter "key". If it is missing, writes the failure into the context's result.
QString requiredKey(const QVariantMap& arguments, KxWebViewJSContext& context)
{
    const QString key = arguments.value("key").toString();
    if (key.isEmpty()) {
        context.m_result["result"] = "error";
        context.m_result["errormsg"] = "key is empty";
    }
    return key;
}

} // namespace

void KxWebViewAsynJSObject::checkFeatureSupport(KxWebViewJSContext& context)
{
    const QVariantMap arguments = parseContextArgs(context, true);
    if (arguments.isEmpty())
        return;
    const QString key = arguments.value("key").toString();
    context.m_result[key.toStdString()] = krt::product::getConfigValue(key).isNull()
                                              ? arguments.value("defValue").toBool()
                                              : krt::product::isSupported(key);
}

void KxWebViewAsynJSObject::getOemString(KxWebViewJSContext& context)
{
    const QString key = requiredKey(parseContextArgs(context, true), context);
    if (!key.isEmpty())
        context.m_result["data"] = krt::configs::getString(key).toStdString();
}

void KxWebViewAsynJSObject::getOemSupported(KxWebViewJSContext& context)
{
    const QString key = requiredKey(parseContextArgs(context, true), context);
    if (!key.isEmpty())
        context.m_result["status"] = krt::kcmc::support(key);
}

void KxWebViewAsynJSObject::getProductInformation(KxWebViewJSContext& context)
{
    context.m_result["data"] = JsonHelper::variantMapToJsonValue({
        {"version", krt::kcmc::value("CommonWebViewInfo", "value")},
        {"isVekPlus", krt::kcmc::support("WebViewProductInfoSpecificVersion")},
        {"isIntranet", corvane::isSupported(corvane::Intranet)},
        {"isNewIntranet", corvane::isSupported(corvane::IntranetOutsideItsVersion)},
        {"language", krt::i18n::language(1, true)},
    });
}

void KxWebViewAsynJSObject::isOnlineFileConfigType(KxWebViewJSContext& context)
{
    const QVariantMap arguments = parseContextArgs(context, true);
    KOnlineFileConfigMgr* const online = onlineFiles();
    if (arguments.isEmpty())
        context.m_result["errormsg"] = "input json invalid";
    else
        context.m_result["isOnlineFileConfigType"] =
            online && online->IsOnlineFileType(arguments["suffix"].toString());
}

void KxWebViewAsynJSObject::getOnlineFileIconData(KxWebViewJSContext& context)
{
    const QVariantMap arguments = parseContextArgs(context, true);
    if (arguments.isEmpty()) {
        context.m_result["errormsg"] = "input json invalid";
        return;
    }
    const QString suffix = QFileInfo(arguments.value("fileName").toString()).suffix().toLower();
    const int size = scaled(qBound(1, arguments.value("iconSize", DefaultIconSize).toInt(), LargestIconSize));
    const QPixmap icon =
        iconPixels(fileIcon(suffix, arguments.value("resourceSize", SmallIcon).toInt()), QSize(size, size));
    if (icon.isNull()) {
        context.m_result["errormsg"] = "icon is NULL";
        return;
    }
    context.m_result["icon"] = corvane::pictureAddress(icon).toStdString();
}

void KxWebViewAsynJSObject::onMouseEvent(KxWebViewJSContext& context)
{
    Q_EMIT sig_mouseevent(parseContextArgs(context, true).value("eventType").toString());
}
