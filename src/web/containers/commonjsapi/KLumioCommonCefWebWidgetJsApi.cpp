#include "web/containers/commonjsapi/KLumioCommonCefWebWidgetJsApi.h"

#include "web/bridge/dispatch/ConvertJsonHelper.h"
#include "web/bridge/dispatch/KxWebViewJSContext.h"
#include "web/containers/KxWebViewContainer.h"

KLumioCommonCefWebWidgetJsApi::KLumioCommonCefWebWidgetJsApi(KxWebViewContainer* webView)
    : KxCommonJsApi(webView)
{}

QWidget* KLumioCommonCefWebWidgetJsApi::widgetParent()
{
    return nullptr;
}

corvane::KxCommonWebDialog* KLumioCommonCefWebWidgetJsApi::createNewUrlWidget(QWidget*, int, int, bool, bool)
{
    return nullptr;
}

void KLumioCommonCefWebWidgetJsApi::setCloseBtnVisible(KxWebViewJSContext& context)
{
    const QVariantMap arguments = parseContextArgs(context);
    if (!arguments.isEmpty())
        Q_EMIT closeBtnVisible(arguments.value("visible").toBool());
}

void KLumioCommonCefWebWidgetJsApi::boardcastCustomMessage(KxWebViewJSContext& context)
{
    const QVariantMap arguments = parseContextArgs(context);
    const QString function = arguments.value("msgProc").toString();
    if (!arguments.isEmpty() && mayNameFunction(function))
        Q_EMIT boardcastCustomMessage(
            function, ConvertJsonHelper::convertVariantToString(arguments.value("msgProcArgs")));
}

#include "moc_KLumioCommonCefWebWidgetJsApi.cpp"
