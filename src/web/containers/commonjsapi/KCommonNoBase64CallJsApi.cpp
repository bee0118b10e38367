#include "web/containers/commonjsapi/KCommonNoBase64CallJsApi.h"

#include "platform/krt/dirs.h"
#include "platform/krt/ksafe.h"
#include "services/remoteconfig/KTessel.h"
#include "services/remoteconfig/KTesselData.h"
#include "web/bridge/dispatch/KxWebViewJSContext.h"
#include "web/containers/KxWebViewContainer.h"
#include "web/jsapi/HandlerUtilities.h"

#include <QFile>
#include <QScreen>

#include <json/json.h>

namespace {

constexpr qint64 NewDocumentsModule = 42388;

bool areNewDocumentsInCloud()
{
    const KTessel* const configuration = KTessel::getInstance();
    const auto data = configuration ? configuration->getData(NewDocumentsModule) : nullptr;
    const auto value = data ? data->values().value("NewDocsCloudSwitch") : nullptr;
    return value && value->type == KTesselValue::Bool && value->boolValue;
}

} // namespace

KCommonNoBase64CallJsApi::KCommonNoBase64CallJsApi(KxWebViewContainer* webView)
    : KxCommonJsApi(webView)
{}

QWidget* KCommonNoBase64CallJsApi::widgetParent()
{
    return webViewContainer() ? qobject_cast<QWidget*>(webViewContainer()->parent()) : nullptr;
}

corvane::KxCommonWebDialog* KCommonNoBase64CallJsApi::createNewUrlWidget(QWidget*, int, int, bool, bool)
{
    return nullptr;
}

void KCommonNoBase64CallJsApi::dispatchJsonMethod(const QString& request)
{
    const QChar first = request.isEmpty() ? QChar() : request[0];
    if (first == '{' || first == ' ' || first == '[')
        fromJSAsynCall(request);
    else
        fromJSAsynCallBase64(request);
}

void KCommonNoBase64CallJsApi::moveToCenter(KxWebViewJSContext&)
{
    QWidget* const widget = widgetParent();
    const QScreen* const screen = widget ? widget->screen() : nullptr;
    const QRect area = screen ? screen->geometry() : QRect();
    if (!area.isEmpty())
        widget->move(area.x() + (area.width() - widget->width()) / 2,
                     area.y() + (area.height() - widget->height()) / 2);
}

void KCommonNoBase64CallJsApi::openUrlThroughCloudSvr(KxWebViewJSContext& context)
{
    const QByteArray url = parseContextArgs(context).value("url").toString().toUtf8().toBase64();
    if (url.isEmpty()) {
        context.m_result["errormsg"] = "param url is empty";
        return;
    }
    krt::ksafe::KProcess::StartDetach(krt::dirs::app() + "/vek",
                                      {"/quillane", "plugin://pageBrowser?" + QString::fromLatin1(url)});
}

void KCommonNoBase64CallJsApi::saveToLocal(KxWebViewJSContext& context)
{
    const QVariantMap arguments = parseContextArgs(context);
    const QString path = arguments.value("fileCachePath").toString();
    const QString appType = arguments.value("appType").toString();
    if (!path.isEmpty() && !QFile::exists(path)) {
        corvane::refuseCall(context, "file not exist");
    } else if (path.isEmpty() && appType.isEmpty()) {
        corvane::refuseCall(context, "fileCachePath and appType cannot be empty at the same time");
    } else {
        context.m_result["callstatus"] = "ok";
        context.setDefaultPublishResult(true);
        Q_EMIT sig_saveToLocal(path, appType);
    }
}

void KCommonNoBase64CallJsApi::isNewDocToCloudEnable(KxWebViewJSContext& context)
{
    context.m_result["isNewDocToCloudEnable"] = areNewDocumentsInCloud();
    context.m_result["callstatus"] = "ok";
}

#include "moc_KCommonNoBase64CallJsApi.cpp"
