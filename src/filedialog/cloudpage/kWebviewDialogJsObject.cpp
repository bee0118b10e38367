#include "filedialog/cloudpage/kWebviewDialogJsObject.h"

#include "core/AddOnFunction.h"
#include "core/KLibraries.h"
#include "filedialog/FileIcons.h"
#include "filedialog/TypedNames.h"
#include "filedialog/cloudpage/ShareAddOn.h"
#include "filedialog/cloudpage/kWebviewDialog.h"
#include "services/cloud/CloudClient.h"
#include "services/cloud/KCloudSvrProxy.h"
#include "ui/draw/Scaling.h"
#include "ui/icons/IconPictures.h"
#include "ui/icons/KDrawHelperIcon.h"
#include "web/bridge/dispatch/KxWebViewJSContext.h"
#include "web/bridge/dispatch/PageTrust.h"
#include "web/containers/KxWebViewContainer.h"

#include <QBuffer>
#include <QCoreApplication>
#include <QIcon>
#include <QJsonDocument>
#include <QJsonObject>
#include <QTimer>

#include <json/json.h>

namespace {

using Texts = QMap<QString, QString>;

QString parameter(const KxWebViewJSContext& context, const char* name)
{
    return context.getMap("params").value(name).toString();
}

void answer(KxWebViewJSContext& context, const Texts& values)
{
    for (auto value = values.begin(); value != values.end(); ++value)
        context.m_result[value.key().toStdString()] = value.value().toStdString();
}

Texts loginInformation()
{
    // The record of a new user is available while the cloud service still has the last user's files.
    const KZarnIpcLoginCache login =
        corvane::cloudService()->isLogined() ? corvane::cloudLogin() : KZarnIpcLoginCache();
    return {{"logined", login.isLogined ? "true" : "false"},
            {"userId", login.userID},
            {"cookie", login.cookie},
            {"vekkey", login.vekKey},
            {"username", login.userName},
            {"isDocumentRoaming", "true"}};
}

// Returns the arguments of a call to the cloud service. It needs the data of PUT and POST requests twice.
QStringList rpcArguments(const QString& text, const QString& list)
{
    if (text.isEmpty())
        return list.isEmpty() ? QStringList() : list.split('|');
    QJsonObject request = QJsonDocument::fromJson(text.toUtf8()).object();
    const QString method = request["method"].toString();
    const QString data = request["authData"].toString();
    if ((method != "PUT" && method != "POST") || data.isEmpty())
        return {text};
    request["authPostData"] = data;
    return {QString::fromUtf8(QJsonDocument(request).toJson(QJsonDocument::Compact))};
}

QString responseToJson(Texts values)
{
    QJsonObject object{{"status_code", values.value("status_code", "SUCCESS")}};
    values.remove("status_code");
    for (auto value = values.begin(); value != values.end(); ++value)
        object[value.key()] = value.value();
    return QString::fromUtf8(QJsonDocument(object).toJson());
}

void sendCommand(const QString& command)
{
    if (KCloudSvrProxy* const cloud = corvane::cloudService())
        cloud->cmdNotify("mavzarn://type=" + command);
}

} // namespace

kWebviewDialogJsObject::kWebviewDialogJsObject(kWebviewDialog* host)
    : KxWebViewJSObject(host, host->container())
    , m_host(host)
{
    if (KCloudSvrProxy* const cloud = corvane::cloudService())
        connect(cloud, &KCloudSvrProxy::loginStatusChanged, this,
                &kWebviewDialogJsObject::onLoginStatusChange);
}

bool kWebviewDialogJsObject::isOwnPage(const QUrl& page) const
{
    return corvane::siteOf(page) == corvane::siteOf(kWebviewDialog::pageUrl());
}

void kWebviewDialogJsObject::doCallFunction(const QString& method, KxWebViewJSContext& context)
{
    if (isOwnPage(context.page())) {
        KxWebViewJSObject::doCallFunction(method, context);
        return;
    }
    context.m_result["callstatus"] = "error";
    context.m_result["errormsg"] = "not for this page";
    publishResult(context);
}

void kWebviewDialogJsObject::tell(const QString& callback, const Texts& values)
{
    if (isOwnPage(m_host->container()->getMainFrameLoadedUrl()))
        callbackToJS(callback, responseToJson(values));
}

void kWebviewDialogJsObject::jsOpenWebSite(const QString& script)
{
    if (!script.isEmpty() && isOwnPage(m_host->container()->getMainFrameLoadedUrl()))
        sendCommand("openWebsite&jsStr=" + script);
}

void kWebviewDialogJsObject::jsGetLoginInfo(KxWebViewJSContext& context)
{
    if (corvane::cloudService())
        answer(context, loginInformation());
}

void kWebviewDialogJsObject::jsAsyncCall(KxWebViewJSContext& context)
{
    KCloudSvrProxy* const cloud = corvane::cloudService();
    if (!cloud)
        return;
    const QString task = cloud->asyncCall(
        parameter(context, "method"), rpcArguments(parameter(context, "param"), parameter(context, "params")),
        this, "onRpcReponse");
    const QString callback = parameter(context, "callback");
    if (task.isEmpty()) {
        answer(context, {{"status_code", "error"}});
    } else if (!callback.isEmpty()) {
        m_taskCallbacks[task] = callback;
        answer(context, {{"taskid", task}});
    }
}

void kWebviewDialogJsObject::onRpcReponse(bool ok, const QString& callId, const KRpcResponse& response)
{
    const QString callback = m_taskCallbacks.take(callId);
    if (callback.isEmpty())
        return;
    Texts values = ok ? response.result : Texts{{"status_code", "error"}};
    if (values.contains("taskid"))
        values["_taskid"] = values["taskid"];
    values["taskid"] = callId;
    tell(callback, values);
}

void kWebviewDialogJsObject::jsGetAllParamKeys(KxWebViewJSContext& context)
{
    answer(context, {{"keys", "IsOpenDialog,AppName,ApplicationPid,saveFileName,Filters,FilterIndex"}});
}

void kWebviewDialogJsObject::jsGetDialogParam(KxWebViewJSContext& context)
{
    const QVariantMap inputs = m_host->property("inputs").toMap();
    const QString key = parameter(context, "key");
    QString value = inputs.contains(key) ? inputs[key].toString() : "not_exist";
    if (key == "IsOpenDialog")
        value = m_host->isOpenDialog() ? "true" : "false";
    else if (key == "AppName" && !inputs.contains(key))
        value = QCoreApplication::applicationName();
    else if (key == "IsDark")
        value = m_host->isDark() ? "true" : "false";
    else if (key == "TextScale")
        value = QString::number(Scaling::uiFontScaled(1));
    else if (key == "ApplicationPid")
        value = QString::number(QCoreApplication::applicationPid());
    answer(context, {{"value", value}});
}

void kWebviewDialogJsObject::jsGetFileIcon(KxWebViewJSContext& context)
{
    constexpr int side = 32; // enough for 16 CSS pixels on high-resolution screens
    const bool isFolder = parameter(context, "isFolder") == "true";
    const QIcon icon =
        isFolder ? KDrawHelper::loadIcon("format_fill_folder") : fileIconOfName(parameter(context, "name"));
    QByteArray picture;
    QBuffer buffer(&picture);
    iconPixels(icon, QSize(side, side)).save(&buffer, "PNG");
    answer(context, {{"value", "data:image/png;base64," + QString::fromLatin1(picture.toBase64())}});
}

void kWebviewDialogJsObject::jsGetNameToSave(KxWebViewJSContext& context)
{
    const QVariantMap inputs = m_host->property("inputs").toMap();
    const QString filters = inputs["Filters"].toString();
    const int type = parameter(context, "filterIndex").toInt();
    const QString name =
        withExtension(parameter(context, "name"), filters, type, inputs["DefaultExt"].toString());
    m_host->setProperty("filterIndex", type);
    // Documents reach the cloud from a folder of this machine.
    const bool isTooLong = isNameTooLong(QDir::home().filePath(name));
    answer(context, {{"name", name}, {"isTooLong", isTooLong ? "true" : "false"}});
}

void kWebviewDialogJsObject::jsSetCallbackFunction(KxWebViewJSContext& context)
{
    m_loginCallback = parameter(context, "LoginStatusChange");
}

void kWebviewDialogJsObject::onLoginStatusChange()
{
    if (corvane::cloudService() && !m_loginCallback.isEmpty())
        tell(m_loginCallback, loginInformation());
}

void kWebviewDialogJsObject::jsLogin(KxWebViewJSContext& context)
{
    const QString program = QCoreApplication::applicationName();
    if (parameter(context, "openRoaming") == "true")
        sendCommand("openRoaming&loginSrc=" + program + "_____vek|detailLoginSrc:webview_dialog");
    else
        sendCommand("openWebsite&jsStr=logintype:select|loginSrc:" + program +
                    "_____vek|detailLoginSrc:webview_dialog");
}

void kWebviewDialogJsObject::jsDoOpen(KxWebViewJSContext& context)
{
    Q_EMIT m_host->getOpenCloudInfo(parameter(context, "fileId"), parameter(context, "fileName"));
    Q_EMIT m_host->WebViewClose(1, false);
}

void kWebviewDialogJsObject::jsDoSave(KxWebViewJSContext& context)
{
    Q_EMIT m_host->getOpenCloudInfo({}, parameter(context, "fileCachePath"));
    Q_EMIT m_host->WebViewClose(1, false);
}

void kWebviewDialogJsObject::jsClose(KxWebViewJSContext&)
{
    Q_EMIT m_host->WebViewClose(2, false);
}

void kWebviewDialogJsObject::jsShowEncryptDialg(KxWebViewJSContext&)
{
    Q_EMIT m_host->EncryptFile();
}

// Opens the dialog for sharing a document if the add-on is installed.
void kWebviewDialogJsObject::jsSharedoc(KxWebViewJSContext& context)
{
    const auto addon = KLibraries::holdAddOn("ksharedoc");
    const auto share = corvane::functionOf<decltype(&docshareCloudFile)>(addon, "docshareCloudFile");
    if (!share)
        return;
    const QString id = parameter(context, "fileId");
    const QString name = parameter(context, "fileName");
    // Queued, because the add-on may show a dialog while the page waits for the result.
    QTimer::singleShot(0, m_host, [addon, share, id, name, host = m_host] {
        share(1, id.utf16(), name.utf16(), QStringLiteral("filedialog_vekcloud").utf16(), host);
    });
}

#include "moc_kWebviewDialogJsObject.cpp"
