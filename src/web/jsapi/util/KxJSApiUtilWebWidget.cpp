#include "web/jsapi/util/KxJSApiUtilPrivate.h"

#include "ui/draw/Scaling.h"
#include "web/bridge/dispatch/KxWebViewAsynJSObject.h"
#include "web/bridge/dispatch/KxWebViewJSContext.h"
#include "web/bridge/dispatch/PageLimits.h"
#include "web/jsapi/PageDialogs.h"
#include "web/jsapi/util/KxUtilWebWidget.h"

#include <json/json.h>

#include <QScreen>

void KxJSApiUtilHandler::setWebWidgetFactory(KxUtilWebWidgetFactoryBase* factory)
{
    d->webWidgetFactory = factory;
}

void KxJSApiUtilHandler::createWebWidget(KxWebViewJSContext& context)
{
    const QWidget* const view = corvane::pageView(*this);
    QWidget* const pageWindow = view ? view->window() : nullptr;
    KxUtilWebWidget* const widget =
        d->webWidgetFactory && pageWindow ? d->webWidgetFactory->create(pageWindow) : nullptr;
    if (!widget) {
        if (!d->webWidgetFactory || pageWindow) {
            context.m_result["callstatus"] = "error";
            context.m_result["message"] = "can not find widget factory";
        }
        return;
    }
    const QVariantMap parameters = parseContextArgs(context, true);
    const QSize wanted = corvane::limits::windowSize(
        {parameters.value("width", 736).toInt(), parameters.value("height", 556).toInt()},
        jsObject()->callingStranger());
    widget->setFixedSize(
        Scaling::dpiScaledSize(wanted.expandedTo({1, 1}).boundedTo({QWIDGETSIZE_MAX, QWIDGETSIZE_MAX}))
            .boundedTo(pageWindow->screen()->availableSize()));
    widget->setStartupUrl(parameters["startupurl"].toString());
    widget->init();
    if (parameters.value("middleofscreen", true).toBool()) {
        const QRect screen = pageWindow->screen()->geometry();
        widget->move(screen.x() + (screen.width() - widget->width()) / 2,
                     screen.y() + (screen.height() - widget->height()) / 2);
    }
    if (parameters.value("isModal", true).toBool())
        widget->setWindowModality(Qt::WindowModal);
    widget->setVisible(pageWindow->isVisible());
}
