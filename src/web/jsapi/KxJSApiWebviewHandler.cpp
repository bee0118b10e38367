#include "web/jsapi/KxJSApiWebviewHandler.h"

#include "ui/draw/ReadPicture.h"
#include "ui/draw/Scaling.h"
#include "ui/windows/ContainerWindow.h"
#include "web/bridge/dispatch/KxWebViewAsynJSObject.h"
#include "web/bridge/dispatch/KxWebViewJSContext.h"
#include "web/bridge/dispatch/PageLimits.h"
#include "web/bridge/dispatch/PageNamespace.h"
#include "web/engine/KxWebViewJsApiRunner.h"
#include "web/jsapi/HandlerUtilities.h"
#include "web/jsapi/PageDialogs.h"

#include <json/json.h>

#include <QClipboard>
#include <QGuiApplication>
#include <QMimeData>
#include <QScreen>

namespace {

const corvane::PageNamespace webview("common.webview", corvane::createHandler<KxJSApiWebviewHandler>);

int scaled(const QVariant& length)
{
    return int(Scaling::dpiScaled(length.toInt()));
}

Json::Value clipboardEntry(const char* type, const QByteArray& base64)
{
    Json::Value entry;
    entry["type"] = type;
    entry["data"] = base64.toStdString();
    return entry;
}

} // namespace

QWidget* KxJSApiWebviewHandler::getWebViewWindow() const
{
    return corvane::containerWindowOf(corvane::pageView(*this));
}

void KxJSApiWebviewHandler::setFullScreen(KxWebViewJSContext& context)
{
    KxWebViewJsApiRunner* const view = container();
    if (!view)
        return;
    view->fullScreen(parseContextArgs(context, true)["fullScreen"].toBool());
    // Escape ends the full screen of another site's page, whatever the page does with the key.
    view->getWebView()->setProperty("strangerFullScreen", !jsObject()->callingStranger().isEmpty());
}

void KxJSApiWebviewHandler::refresh(KxWebViewJSContext&)
{
    if (KxWebViewJsApiRunner* const view = container())
        view->refresh();
}

void KxJSApiWebviewHandler::addDragArea(KxWebViewJSContext& context)
{
    const QVariantMap area = parseContextArgs(context, true);
    if (KxWebViewJsApiRunner* const view = container())
        view->addDragArea(
            {scaled(area["left"]), scaled(area["top"]), scaled(area["width"]), scaled(area["height"])});
}

void KxJSApiWebviewHandler::clearDragArea(KxWebViewJSContext&)
{
    if (KxWebViewJsApiRunner* const view = container())
        view->clearDragArea();
}

void KxJSApiWebviewHandler::minimize(KxWebViewJSContext&)
{
    if (QWidget* const window = getWebViewWindow())
        window->showMinimized();
}

void KxJSApiWebviewHandler::maximize(KxWebViewJSContext&)
{
    if (QWidget* const window = getWebViewWindow())
        window->showMaximized();
}

void KxJSApiWebviewHandler::resize(KxWebViewJSContext& context)
{
    const QVariantMap size = parseContextArgs(context, true);
    const QSize wanted = corvane::limits::windowSize({size["width"].toInt(), size["height"].toInt()},
                                                     jsObject()->callingStranger());
    if (QWidget* const window = getWebViewWindow())
        window->resize(Scaling::dpiScaledSize(wanted).boundedTo(window->screen()->availableSize()));
}

void KxJSApiWebviewHandler::show(KxWebViewJSContext&)
{
    if (QWidget* const window = getWebViewWindow())
        window->show();
}

void KxJSApiWebviewHandler::hide(KxWebViewJSContext&)
{
    if (QWidget* const window = getWebViewWindow())
        window->hide();
}

void KxJSApiWebviewHandler::close(KxWebViewJSContext&)
{
    if (QWidget* const window = getWebViewWindow())
        window->close();
}

void KxJSApiWebviewHandler::getWindowClassName(KxWebViewJSContext& context)
{
    const QWidget* const window = getWebViewWindow();
    if (window)
        context.m_result["windowClassName"] = window->metaObject()->className();
    else
        context.m_result["errormsg"] = "WebViewWindow is null";
    context.m_result["result"] = window != nullptr;
}

void KxJSApiWebviewHandler::getClipboardData(KxWebViewJSContext& context)
{
    Json::Value& entries = context.m_result["dataArray"] = Json::Value(Json::arrayValue);
    const QMimeData* const data = QGuiApplication::clipboard()->mimeData();
    if (!data)
        return;
    if (data->hasHtml())
        entries.append(clipboardEntry("text/html", data->html().toUtf8().toBase64()));
    if (data->hasText())
        entries.append(clipboardEntry("text/plain", data->text().toUtf8().toBase64()));
    if (data->hasImage())
        entries.append(
            clipboardEntry("image/base64", corvane::toPngBase64(data->imageData().value<QImage>())));
}

void KxJSApiWebviewHandler::setClipboardData(KxWebViewJSContext& context)
{
    auto* const data = new QMimeData;
    for (const QVariant& value : parseContextArgs(context, true)["dataArray"].toList()) {
        const QVariantMap entry = value.toMap();
        const QString type = entry["type"].toString();
        const QString text = entry["data"].toString();
        if (type == "text/html")
            data->setHtml(text);
        else if (type == "text/plain")
            data->setText(text);
        else if (type == "image/base64")
            data->setImageData(readBitmap(QByteArray::fromBase64(text.toUtf8())));
        else if (!type.isEmpty())
            data->setData(type, text.toUtf8());
    }
    QGuiApplication::clipboard()->setMimeData(data);
    context.setDefaultPublishResult(true);
}

#include "moc_KxJSApiWebviewHandler.cpp"
