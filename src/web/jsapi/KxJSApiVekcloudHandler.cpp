#include "web/jsapi/KxJSApiVekcloudHandler.h"

#include "platform/krt/kcmc.h"
#include "platform/krt/product.h"
#include "services/cloud/CloudClient.h"
#include "services/cloud/KCloudSvrProxy.h"
#include "services/cloud/KZarnIpcLoginCache.h"
#include "services/cloud/messages/CloudMessages.h"
#include "web/bridge/dispatch/KxWebViewJSContext.h"
#include "web/bridge/dispatch/PageNamespace.h"
#include "web/jsapi/CloudAnswer.h"
#include "web/jsapi/CloudFileOpening.h"
#include "web/jsapi/HandlerUtilities.h"

#include <json/json.h>

#include <QDateTime>
#include <QFileInfo>
#include <QUrl>

using vek::zarn::CloudItemsSaveAsArg;
using vek::zarn::ShowFileShareDlgArg;
using vek::zarn::ZarnIpcArg;

namespace {

const corvane::PageNamespace vekcloud("common.vekcloud", corvane::createHandler<KxJSApiVekcloudHandler>);

} // namespace

void KxJSApiVekcloudHandler::setFeatureSupport(const QString& feature, Predicate predicate)
{
    if (!feature.isEmpty() && predicate)
        m_features[feature] = std::move(predicate);
}

void KxJSApiVekcloudHandler::showFileShareDlg(KxWebViewJSContext& context)
{
    KCloudSvrProxy* const cloud = corvane::cloudService();
    if (!cloud)
        return corvane::refuseCall(context);
    const QVariantMap parameters = parseContextArgs(context, true);
    const auto text = [&](const char* name) { return parameters[name].toString().toStdString(); };
    ShowFileShareDlgArg argument;
    argument.fileId = text("fileId");
    argument.fileName = text("fileName");
    argument.filePath = text("filePath");
    const QFileInfo file(parameters["filePath"].toString());
    if (!argument.filePath.empty() && file.exists()) {
        argument.fileSize = file.size();
        argument.lastModifyTime = file.lastModified().toSecsSinceEpoch();
        if (argument.fileName.empty())
            argument.fileName = file.fileName().toStdString();
    } else if (argument.fileId.empty() || argument.fileName.empty()) {
        return corvane::refuseCall(context, "filePath is empty, or fileId and fileName are empry");
    }
    argument.tabId = parameters["tabId"].toInt();
    argument.appName = text("appName");
    argument.firstShowSetting = parameters["firstShowSetting"].toBool();
    const QVariantMap extra = parameters["extraParam"].toMap();
    for (auto value = extra.begin(); value != extra.end(); ++value)
        argument.extraParam[value.key().toStdString()] = value->toString().toStdString();
    argument.groupId = text("groupId");
    cloud->asynCallEx("showFileShareDlg", Q_ARG(ShowFileShareDlgArg, argument), nullptr, QString());
}

void KxJSApiVekcloudHandler::showFileSaveAsDlg(KxWebViewJSContext& context)
{
    KCloudSvrProxy* const cloud = corvane::cloudService();
    if (!cloud)
        return corvane::refuseCall(context);
    const KZarnIpcLoginCache user = corvane::cloudLogin();
    if (!user.isLogined || user.userID.isEmpty())
        return corvane::refuseCall(context, "user not login");
    const QVariantMap parameters = parseContextArgs(context, true);
    CloudItemsSaveAsArg argument;
    argument.userId = user.userID.toStdString();
    argument.groupId = parameters["groupId"].toString().toStdString();
    for (const QVariant& id : parameters["fileIds"].toList())
        argument.fileIds.push_back(id.toString().toStdString());
    if (argument.groupId.empty() || argument.fileIds.empty())
        return corvane::refuseCall(context, "groupId is empty, or fileIds is empry");
    argument.openItemAfterSave = parameters["openItemAfterSave"].toBool();
    cloud->asynCallEx("cloudItemsSaveAs", Q_ARG(CloudItemsSaveAsArg, argument), nullptr, QString());
}

void KxJSApiVekcloudHandler::sendFileToMyDevice(KxWebViewJSContext& context)
{
    const QVariantMap parameters = parseContextArgs(context, true);
    const QVariantMap position = parameters["position"].toMap();
    ZarnIpcArg argument;
    argument.method = "showSendMyDevicePanelToCrossBtn";
    argument.argMap = {
        {"fileId", parameters["fileId"].toString().toStdString()},
        {"fileName", QUrl::toPercentEncoding(parameters["fileName"].toString()).toStdString()},
        {"fileSize", std::to_string(parameters["fileSize"].toLongLong())},
        {"src", parameters["src"].toString().toStdString()},
        {"posX", std::to_string(position["pageX"].toLongLong())},
        {"posY", std::to_string(position["pageY"].toLongLong())},
    };
    auto* const answer = new corvane::CloudAnswer(*this, context);
    KCloudSvrProxy* const cloud = corvane::cloudService();
    answer->waitFor(cloud ? cloud->asynCallEx("zarnIpcCall", Q_ARG(ZarnIpcArg, argument), answer, "onResult")
                          : QString());
}

void KxJSApiVekcloudHandler::isSupportSendFileToMyDevice(KxWebViewJSContext& context)
{
    context.m_result["support"] = krt::kcmc::support("SendFileToMyDevice") &&
                                  !krt::kentrycontrol::isEntryNeedHide("entry/share/mydevice");
    context.m_result["result"] = true;
}

void KxJSApiVekcloudHandler::openCloudFile(KxWebViewJSContext& context)
{
    const QVariantMap parameters = parseContextArgs(context, true);
    const auto text = [&](const char* name) { return parameters[name].toString(); };
    const corvane::CloudFile file{text("fileId"), text("fileName"), text("from"), text("groupId"),
                                  text("historyId")};
    if (!corvane::openFileByMav(file) && !corvane::openOnlineFile(file))
        corvane::refuseCall(context);
}

void KxJSApiVekcloudHandler::collaborationNotify(KxWebViewJSContext&) {}

void KxJSApiVekcloudHandler::closeShareWindow(KxWebViewJSContext&) {}

void KxJSApiVekcloudHandler::checkCloudFeatureSupport(KxWebViewJSContext& context)
{
    const QString feature = parseContextArgs(context, true)["feature"].toString();
    context.m_result["support"] = feature == "jumpToCloudLocation" ? "true" : "false";
}

// Each element of "features" has the feature's name under any key, and its default value as "default".
// Only the suite's own pages learn how the user has set the product's switches.
void KxJSApiVekcloudHandler::checkFeatureSupport(KxWebViewJSContext& context)
{
    const bool isOwn = jsObject()->callingStranger().isEmpty();
    for (const QVariant& element : parseContextArgs(context, true)["features"].toList()) {
        const QVariantMap members = element.toMap();
        if (members.isEmpty())
            continue;
        QString name;
        for (auto member = members.begin(); member != members.end(); ++member) {
            if (member.key() != "default")
                name = member->userType() == QMetaType::QString ? member->toString() : QString();
        }
        bool isOn = members["default"].toBool();
        if (const Predicate answer = m_features.value(name))
            isOn = answer(name, isOn);
        else if (isOwn)
            isOn = krt::product::getFuncSwitchState(name, isOn, {});
        else if (!krt::product::getConfigValue(name).isNull())
            isOn = krt::product::isSupported(name);
        context.m_result[name.toStdString()] = isOn;
    }
    context.m_result["callstatus"] = "ok";
}

#include "moc_KxJSApiVekcloudHandler.cpp"
