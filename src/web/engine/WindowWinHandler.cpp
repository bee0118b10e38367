#include "web/engine/WindowWinHandler.h"

#include "web/engine/JSCoreHost.h"
#include "web/engine/KCefViewPrivate.h"

#include <QWidget>

JSApiWindowInfo WindowWinHandler::getWindowInfo() const
{
    JSApiWindowInfo window;
    if (!m_view)
        return window;
    window.name = "KCefView";
    window.geometry = m_view->widget()->rect();
    // A browser that is made ahead of its view's window comes into it when it is there.
    if (!m_view->isCreatedByTempWind())
        window.parent = m_view->widget();
    return window;
}

void WindowWinHandler::attachBrowserWindow(IJSApiCefBrowser* browser)
{
    QWidget* widget = m_view ? corvane::GetBrowserHandle(browser) : nullptr;
    if (!widget)
        return;
    if (widget->parentWidget() != m_view->widget())
        widget->setParent(m_view->widget());
    widget->show();
}

void WindowWinHandler::resizeBrowserWindow(IJSApiCefBrowser* browser)
{
    QWidget* widget = m_view ? corvane::GetBrowserHandle(browser) : nullptr;
    if (widget)
        widget->setGeometry(m_view->widget()->rect());
}

bool WindowWinHandler::isBrowserVisible(IJSApiCefBrowser* browser) const
{
    const QWidget* widget = corvane::GetBrowserHandle(browser);
    return widget && widget->isVisible();
}

void WindowWinHandler::setBrowser(IJSApiCefBrowser* browser)
{
    m_mouse.follow(corvane::GetBrowserHandle(browser), [this](const PageMouse::Event& event) {
        KCefViewPrivate* view = m_view;
        if (!view)
            return;
        // Later, since who hears of it may close the page.
        const auto tell = [=] {
            if (event.message == PageMouse::Move)
                view->onBrowserMouseMoveEvent(event.positionOnScreen, event.isLeftButtonDown);
            else if (event.message == PageMouse::LeftButtonUp)
                view->onBrowserLButtonUpEvent();
            else
                view->onBrowserLButtonDownEvent(event.positionOnScreen);
            view->onChromeWidgetWinMessage(0, event.message, event.wParam(), event.lParam());
        };
        QMetaObject::invokeMethod(view, tell, Qt::QueuedConnection);
    });
}

void WindowWinHandler::detach()
{
    m_mouse.follow(nullptr, {});
}
