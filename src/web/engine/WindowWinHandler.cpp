#include "web/engine/WindowWinHandler.h"

#include "web/engine/JSCoreHost.h"

#include <QWidget>

void WindowWinHandler::setPlace(QWidget* place, MouseListener listener)
{
    m_place = place;
    m_listener = std::move(listener);
}

void WindowWinHandler::attachBrowserWindow(IJSApiCefBrowser* browser)
{
    QWidget* widget = m_place ? corvane::GetBrowserHandle(browser) : nullptr;
    if (!widget)
        return;
    if (widget->parentWidget() != m_place)
        widget->setParent(m_place);
    widget->show();
}

void WindowWinHandler::resizeBrowserWindow(IJSApiCefBrowser* browser)
{
    QWidget* widget = m_place ? corvane::GetBrowserHandle(browser) : nullptr;
    if (widget)
        widget->setGeometry(m_place->rect());
}

bool WindowWinHandler::isBrowserVisible(IJSApiCefBrowser* browser)
{
    const QWidget* widget = corvane::GetBrowserHandle(browser);
    return widget && widget->isVisible();
}

void WindowWinHandler::setBrowser(IJSApiCefBrowser* browser)
{
    m_mouse.follow(corvane::GetBrowserHandle(browser), [this](const PageMouse::Event& event) {
        // The listener is called later, because it may close the page.
        if (m_place)
            QMetaObject::invokeMethod(
                m_place, [listener = m_listener, event] { listener(event); }, Qt::QueuedConnection);
    });
}

void WindowWinHandler::detach()
{
    m_mouse.follow(nullptr, {});
}
