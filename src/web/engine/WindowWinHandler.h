#pragma once

#include "web/engine/PageMouse.h"

class IJSApiCefBrowser;

// Gives the widget that a browser draws in its place inside a web view, and tells the view of the mouse
// there. Belongs to the browser's client.
class WindowWinHandler
{
public:
    using MouseListener = std::function<void(const PageMouse::Event&)>;

    // The browser fills the place. The listener hears from the event loop, as long as the place lives.
    void setPlace(QWidget* place, MouseListener listener);

    void attachBrowserWindow(IJSApiCefBrowser* browser);
    void resizeBrowserWindow(IJSApiCefBrowser* browser);
    static bool isBrowserVisible(IJSApiCefBrowser* browser);

    // Follows the mouse over this browser, until it is detached.
    void setBrowser(IJSApiCefBrowser* browser);
    void detach();

private:
    QPointer<QWidget> m_place;
    MouseListener m_listener;
    PageMouse m_mouse;
};
