#include "web/engine/WindowWinHandler.h"

#include "web/engine/JSCoreHost.h"
#include "web/engine/KCefViewPrivate.h"

#include <QChildEvent>
#include <QMouseEvent>
#include <QWidget>

namespace {

// What listeners know the messages by, and the state of the buttons in them.
enum Message : uint { MouseMove = 0x200, LeftButtonDown = 0x201, LeftButtonUp = 0x202 };
constexpr uint LeftButtonIsDown = 1;

uint packed(const QPoint& position)
{
    return uint(quint16(position.x())) | uint(quint16(position.y())) << 16;
}

} // namespace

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
    detach();
    m_widget = corvane::GetBrowserHandle(browser);
    if (m_widget)
        watch(m_widget);
}

void WindowWinHandler::detach()
{
    if (!m_widget)
        return;
    m_widget->removeEventFilter(this);
    for (QWidget* inner : m_widget->findChildren<QWidget*>())
        inner->removeEventFilter(this);
    m_widget.clear();
}

void WindowWinHandler::watch(QObject* widget)
{
    widget->installEventFilter(this);
    for (QWidget* inner : widget->findChildren<QWidget*>())
        inner->installEventFilter(this);
}

bool WindowWinHandler::eventFilter(QObject* watched, QEvent* event)
{
    switch (event->type()) {
    case QEvent::ChildAdded:
        if (QObject* child = static_cast<QChildEvent*>(event)->child(); child->isWidgetType())
            watch(child);
        break;
    case QEvent::MouseMove:
    case QEvent::MouseButtonPress:
    case QEvent::MouseButtonRelease:
        if (m_view && m_widget && watched->isWidgetType())
            tellOfMouse(static_cast<const QWidget*>(watched), *static_cast<const QMouseEvent*>(event));
        break;
    default:
        break;
    }
    return false;
}

// Later, since who hears of it may close the page.
void WindowWinHandler::tellOfMouse(const QWidget* widget, const QMouseEvent& event)
{
    const bool isMove = event.type() == QEvent::MouseMove;
    const bool isRelease = event.type() == QEvent::MouseButtonRelease;
    if (!isMove && event.button() != Qt::LeftButton)
        return;
    const uint message = isMove ? MouseMove : isRelease ? LeftButtonUp : LeftButtonDown;
    const bool isLeftButtonDown = event.buttons() & Qt::LeftButton;
    const QPoint positionOnScreen = event.globalPos();
    const uint position = packed(widget->mapTo(m_widget, event.pos()));
    KCefViewPrivate* view = m_view;
    const auto tell = [=] {
        if (isMove)
            view->onBrowserMouseMoveEvent(positionOnScreen, isLeftButtonDown);
        else if (isRelease)
            view->onBrowserLButtonUpEvent();
        else
            view->onBrowserLButtonDownEvent(positionOnScreen);
        view->onChromeWidgetWinMessage(0, message, isLeftButtonDown ? LeftButtonIsDown : 0, position);
    };
    QMetaObject::invokeMethod(view, tell, Qt::QueuedConnection);
}
