#include "web/jsapi/util/KxJSApiUtilPrivate.h"

#include "platform/krt/i18n.h"
#include "runtime/JsonHelper.h"
#include "runtime/KxLoggerLite.h"
#include "services/account/privileges/KPrivilegeResource.h"
#include "ui/theme/KDrawHelperColorStrings.h"
#include "ui/windows/ContainerWindow.h"
#include "web/bridge/dispatch/ConvertJsonHelper.h"
#include "web/bridge/dispatch/KxWebViewAsynJSObject.h"
#include "web/bridge/dispatch/KxWebViewJSContext.h"
#include "web/containers/KxWebViewContainer.h"
#include "web/jsapi/PageDialogs.h"

#include <json/json.h>

#include <QApplication>
#include <QClipboard>
#include <QColorDialog>
#include <QFontDatabase>
#include <QJsonArray>
#include <QJsonDocument>

#include <utility>

namespace {

constexpr int ShortestInterval = 3000; // in milliseconds
constexpr int IntervalAfterMiss = 1000;
constexpr int MostMisses = 3;

std::wstring levelFor(const QString& name)
{
    static const QMap<QString, std::wstring (*)()> levels = {
        {"fatal", KxLoggerLite::Fatal}, {"error", KxLoggerLite::Error}, {"warning", KxLoggerLite::Warning}};
    return levels.value(name.toLower(), KxLoggerLite::Info)();
}

} // namespace

void KxJSApiUtilHandler::regHeartbeatMonitor(KxWebViewJSContext& context)
{
    d->heartbeatInterval = std::max(parseContextArgs(context, true)["interval"].toInt(), ShortestInterval);
    if (!d->heartbeatTimer) {
        d->heartbeatTimer = new QTimer(this);
        connect(d->heartbeatTimer, &QTimer::timeout, this, &KxJSApiUtilHandler::onHeartbeatTimeout);
        // The page can't send heartbeats any more, and the next one may not have promised any.
        if (auto* const view = qobject_cast<KxWebViewContainer*>(container()))
            connect(view, &KxWebViewContainer::beforeBrowser, d->heartbeatTimer, [this] {
                d->heartbeatTimer->stop();
                d->isHeartbeatAwaited = false;
            });
    }
    d->heartbeatMisses = 0;
    d->heartbeatPage = context.page();
    d->heartbeatTimer->start(d->heartbeatInterval);
}

void KxJSApiUtilHandler::heartbeat(KxWebViewJSContext& context)
{
    d->heartbeatMisses = 0;
    d->heartbeatPage = context.page();
    const bool isAwaited = std::exchange(d->isHeartbeatAwaited, false);
    if (d->heartbeatTimer && (isAwaited || d->heartbeatTimer->isActive()))
        d->heartbeatTimer->start(d->heartbeatInterval);
}

// Closes the page's window, because a page that has stopped working can't do it.
void KxJSApiUtilHandler::onHeartbeatTimeout()
{
    // If the page goes on immediately after its call, the call is handled after the signal for the next page.
    if (container() && container()->getMainFrameLoadedUrl() != d->heartbeatPage) {
        d->heartbeatTimer->stop();
        d->isHeartbeatAwaited = true;
        return;
    }
    QWidget* const window = corvane::containerWindowOf(corvane::pageView(*this));
    const QWidget* const dialog = QApplication::activeModalWidget();
    // A page that asks the user something can't send heartbeats.
    if (dialog && dialog != window) {
        d->heartbeatMisses = 0;
        d->heartbeatTimer->start(d->heartbeatInterval);
        return;
    }
    if (d->heartbeatMisses < MostMisses) {
        ++d->heartbeatMisses;
        d->heartbeatTimer->start(IntervalAfterMiss);
        return;
    }
    d->heartbeatTimer->stop();
    if (window)
        window->close();
}

void KxJSApiUtilHandler::handleSysNotificationPrefs(KxWebViewJSContext& context)
{
    context.m_result["result"] = false;
}

void KxJSApiUtilHandler::setEnableJsAlert(KxWebViewJSContext& context)
{
    enableJsAlert(parseContextArgs(context, true)["isEnableJsAlert"].toBool());
}

void KxJSApiUtilHandler::writeLog(KxWebViewJSContext& context)
{
    const QVariantMap parameters = parseContextArgs(context, true);
    const QVariantMap data = parameters["data"].toMap();
    QStringList members;
    for (auto member = data.begin(); member != data.end(); ++member)
        members << member.key() + '=' + member.value().toString();
    const QString text =
        "KxJSApiUtilHandler::writeLog" + (members.isEmpty() ? "" : ": " + members.join("; "));
    KxLoggerLite::writeMsg(levelFor(parameters["level"].toString()),
                           parameters.value("module", "KxJSApiUtilHandler").toString().toStdWString(),
                           text.toStdWString());
    context.setDefaultPublishResult(true);
    if (parameters["data_rollback"].toBool())
        context.m_result["data"] = JsonHelper::variantMapToJsonValue(data);
}

void KxJSApiUtilHandler::getUiLanguages(KxWebViewJSContext& context)
{
    constexpr int WebFormat = 2;
    const bool isForWeb = parseContextArgs(context, true)["format"].toInt() == WebFormat;
    context.m_result["result"] =
        JsonHelper::variantMapToJsonValue({{"uiLanguages", krt::i18n::languages(isForWeb ? WebFormat : 1)}});
}

void KxJSApiUtilHandler::getFontFamilies(KxWebViewJSContext& context)
{
    const QJsonObject answer{{"callstatus", "ok"},
                             {"result", QJsonArray::fromStringList(QFontDatabase().families())}};
    // The result is always in Base64, however the page has sent its call.
    if (KxWebViewAsynJSObject* const page = jsObject())
        page->answerPage(context.page(), context.getValue("callback", QString()).toString(),
                         JsonHelper::convertQJsonToString(answer));
}

void KxJSApiUtilHandler::getClipboardText(KxWebViewJSContext& context)
{
    context.m_result["text"] = QGuiApplication::clipboard()->text().toStdString();
    context.m_result["result"] = true;
}

void KxJSApiUtilHandler::pickColor(KxWebViewJSContext& context)
{
    const QString start = context.getMap("params")["initColor"].toString();
    auto* const dialog = new QColorDialog(start.isEmpty() ? Qt::white : KDrawHelper::cssRgbaToColor(start),
                                          corvane::pageView(*this));
    QJsonObject answer;
    const auto take = [&] { answer["color"] = KDrawHelper::colorToCssRgba(dialog->selectedColor()); };
    if (corvane::runPageDialog(*this, dialog, take))
        context.m_result["result"] = JsonHelper::convertQJsonToJsonCpp(answer);
}

void KxJSApiUtilHandler::hideWebLoadingWidget(KxWebViewJSContext&)
{
    if (KxWebViewAsynJSObject* const page = jsObject())
        Q_EMIT page->hideWebLoadingWidget();
}

void KxJSApiUtilHandler::reportTaskCenterInfo(KxWebViewJSContext& context)
{
    const QVariantMap parameters = parseContextArgs(context, true);
    const QString token = parameters["token"].toString();
    const QString platform = parameters["platform"].toString();
    const QVariantMap extra = parameters["extraJsonData"].toMap();
    const QByteArray data =
        extra.isEmpty() ? QByteArray() : QJsonDocument(QJsonObject::fromVariantMap(extra)).toJson();
    const char* const problem = token.isEmpty()      ? "token can not be empty."
                                : platform.isEmpty() ? "platform can not be empty."
                                : KPrivilegeResource::reportTaskCenterInfo(token, platform, data)
                                    ? nullptr
                                    : "KPrivilegeResource::reportTaskCenterInfo return false.";
    if (!problem)
        return;
    context.m_result["errormsg"] = problem;
    context.m_result["result"] = false;
}
