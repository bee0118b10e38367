#include "web/jsapi/util/KxJSApiUtilPrivate.h"

#include "core/KCoreApplication.h"
#include "desktop/KFeedbackDlgMgr.h"
#include "platform/krt/kcmc.h"
#include "platform/krt/ksafe.h"
#include "runtime/JsonHelper.h"
#include "runtime/KxLoggerLite.h"
#include "services/account/AccountClient.h"
#include "services/account/KAccountSdkProxy.h"
#include "services/cloud/KClientSvrProxy.h"
#include "services/domains/OwnHosts.h"
#include "web/bridge/dispatch/KxWebViewAsynJSObject.h"
#include "web/bridge/dispatch/KxWebViewJSContext.h"
#include "web/engine/KxWebViewJsApiRunner.h"
#include "web/jsapi/HandlerUtilities.h"
#include "web/jsapi/PageDialogs.h"
#include "web/jsapi/ShellPages.h"

#include <json/json.h>

#include <QDateTime>
#include <QDesktopServices>
#include <QJsonDocument>
#include <QUrl>

// Addresses, pages of the suite and new documents.

namespace {

KClientSvrProxy* clientService()
{
    KCoreApplication* const application = corvane::application();
    return application ? application->clientService() : nullptr;
}

QString fromBase64(const QString& text)
{
    return QString::fromUtf8(QByteArray::fromBase64(text.toUtf8()));
}

// Removes a "/" that the system has added to the end of an address.
QString withoutAddedSlash(const QString& text)
{
    return text.size() % 4 == 1 && text.endsWith('/') ? text.chopped(1) : text;
}

} // namespace

void KxJSApiUtilHandler::openUrl(KxWebViewJSContext& context)
{
    const QString url = parseContextArgs(context, true)["url"].toString();
    if (!krt::ksafe::KProcess::checkUrl(url))
        return;
    if (krt::kcmc::support("OpenJsContextPage"))
        openJsContextPage(url);
    else
        QDesktopServices::openUrl(QUrl(url, QUrl::TolerantMode));
}

void KxJSApiUtilHandler::openJsContextPage(const QString& url)
{
    constexpr char Scheme[] = "mavzarn:////";
    constexpr char BrowserPage[] = "/quillane plugin://pageBrowser?";
    if (!url.startsWith(Scheme, Qt::CaseInsensitive)) {
        if (krt::ksafe::KProcess::checkLocalFileSafe(url))
            QDesktopServices::openUrl(QUrl::fromLocalFile(url));
        return;
    }
    QMap<QString, QString> values;
    QString target;
    bool hasToolBar = true;
    for (const QString& part : url.mid(int(qstrlen(Scheme))).split('&', Qt::SkipEmptyParts)) {
        const QString key = part.section('=', 0, 0);
        QString value = part.section('=', 1);
        if (key.isEmpty() || value.isEmpty() || part.startsWith("type=", Qt::CaseInsensitive))
            continue;
        const bool isCommand = key.compare("cmd", Qt::CaseInsensitive) == 0;
        if (isCommand)
            value = fromBase64(withoutAddedSlash(value));
        else if (value.endsWith('/'))
            value.chop(1);
        values[key] = value;
        if (!isCommand || !value.startsWith(BrowserPage, Qt::CaseInsensitive))
            continue;
        const QJsonDocument page =
            QJsonDocument::fromJson(QByteArray::fromBase64(value.mid(int(qstrlen(BrowserPage))).toUtf8()));
        if (!page.isObject())
            continue;
        target = page["url"].toString() + "?source=" + values["source"] + "&component=" + values["component"];
        hasToolBar = page["toolbar"].toBool();
    }
    if (KClientSvrProxy* const client = target.isEmpty() ? nullptr : clientService())
        client->addBrowserPage(corvane::pageView(*this), target, hasToolBar, {});
}

void KxJSApiUtilHandler::openZarnUrl(KxWebViewJSContext& context)
{
    const QUrl url(parseContextArgs(context, true)["url"].toString(), QUrl::StrictMode);
    if (!url.isValid() || url.scheme() != "https")
        return;
    // Other servers don't get the user's session.
    kacctoutsdk::KAccountSdkProxy* const accounts = corvane::isOwnHost(url) ? corvane::accountSdk() : nullptr;
    if (!accounts || !accounts->openUrl(url.toString(QUrl::FullyEncoded), nullptr, {}))
        QDesktopServices::openUrl(url);
}

void KxJSApiUtilHandler::innerOpenUrl(KxWebViewJSContext& context)
{
    const QVariantMap parameters = parseContextArgs(context, true);
    if (KClientSvrProxy* const client = clientService())
        client->addBrowserPage(corvane::pageView(*this), parameters["url"].toString(),
                               parameters.value("urlToolbarVisible", true).toBool(), {});
}

void KxJSApiUtilHandler::innerOpenZarnUrl(KxWebViewJSContext&) {}

void KxJSApiUtilHandler::isReliableProtocol(KxWebViewJSContext& context)
{
    const QString protocol = parseContextArgs(context, true)["protocol"].toString();
    KxWebViewJsApiRunner* const view = container();
    const char* const problem = protocol.isEmpty()                    ? "empty protocol"
                                : !view                               ? "container nullptr"
                                : !view->isReliableProtocol(protocol) ? "protocol not supported"
                                                                      : nullptr;
    context.m_result["result"] = !problem;
    if (problem)
        corvane::refuseCall(context, problem);
}

void KxJSApiUtilHandler::openLumioPage(KxWebViewJSContext& context)
{
    const QVariantMap parameters = parseContextArgs(context, true);
    const QString action = parameters["action"].toString();
    KClientSvrProxy* const client = clientService();
    const QJsonObject values = QJsonObject::fromVariantMap(parameters["params"].toMap());
    if (!action.isEmpty() && client)
        client->addLumioPage(corvane::pageView(*this), action,
                             QString::fromUtf8(QJsonDocument(values).toJson()));
}

void KxJSApiUtilHandler::openLumioPageByCmd(KxWebViewJSContext& context)
{
    const QVariantMap parameters = parseContextArgs(context, true);
    if (!parameters.isEmpty())
        corvane::openShellPage("pageLumio", "action=" + parameters["action"].toString() +
                                                corvane::joinCommandParams(parameters["params"].toMap()));
}

void KxJSApiUtilHandler::openNewdocsEntry(KxWebViewJSContext& context)
{
    const QVariantMap parameters = parseContextArgs(context, true);
    const QString type = parameters["tabType"].toString();
    const QString origin = parameters["from"].toString();
    if (type.isEmpty() || origin.isEmpty())
        return;
    QString query = "from=" + origin + "&tabType=" + type +
                    "&fromTime=" + QString::number(QDateTime::currentMSecsSinceEpoch());
    const QJsonObject more = QJsonObject::fromVariantMap(parameters["params"].toMap());
    if (!more.isEmpty())
        query += "&base64Params=" + JsonHelper::convertQJsonToString(more).toUtf8().toBase64();
    corvane::openShellPage("pageNewDocs", query);
}

void KxJSApiUtilHandler::createDocumentFromType(KxWebViewJSContext& context)
{
    const QVariantMap parameters = parseContextArgs(context, true);
    const QString type = parameters["tabType"].toString();
    const QString source = parameters["source"].toString();
    const bool goesToPage = parameters["navToNewDocsPage"].toBool();
    const QVariantMap extra = parameters["extraParam"].toMap();
    const QByteArray extraText =
        extra.isEmpty() ? QByteArray() : QJsonDocument(QJsonObject::fromVariantMap(extra)).toJson();
    const QString line = QStringLiteral("KxJSApiUtilHandler::createDocumentFromType tabType: %1, source: %2, "
                                        "navToNewDocsPage: %3, extraParamInfo: %4")
                             .arg(type, source, QString::number(goesToPage), QString::fromUtf8(extraText));
    KxLoggerLite::writeInfo("KxJSApiUtilHandler", line);
    context.m_result["callstatus"] = !type.isEmpty() && !source.isEmpty();
    if (type.isEmpty() || source.isEmpty())
        context.m_result["errormsg"] = "param error, tabType or source is empty";
    else if (KClientSvrProxy* const client = container() ? clientService() : nullptr)
        client->createDocumentFromType(corvane::pageView(*this), type, source, goesToPage, extra);
}

void KxJSApiUtilHandler::openFeedBack(KxWebViewJSContext& context)
{
    const QVariantMap parameters = parseContextArgs(context, true);
    const QWidget* const view = corvane::pageView(*this);
    if (!parameters.contains("source"))
        return corvane::refuseCall(context, "source is empty!");
    if (!view)
        return corvane::refuseCall(context, "parent is null!");
    if (!krt::kcmc::boolValue("CommonFeedbackDlg", "show"))
        return corvane::refuseCall(context, "the function has not been implemented yet.");
    const QPointer<KxJSApiUtilHandler> self(this);
    KCoreApplication* const application = corvane::application();
    KFeedbackDlgMgr* const feedback = application ? application->feedbackDlgMgr() : nullptr;
    const bool isShown =
        feedback && feedback->showFeedbackDlg(view->window(), parameters["source"].toString(), true, 0);
    if (self && !isShown)
        corvane::refuseCall(context, "unable to display feedback dialog!");
}
