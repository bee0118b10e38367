#pragma once

#include "web/engine/PageMouse.h"

class IJSApiCefBrowser;

// Fits a browser's widget into a web view, and reports mouse events over it. Owned by the browser's client.
class WindowWinHandler
{
public:
    using MouseListener = std::function<void(const PageMouse::Event&)>;

    // Sets the widget that the browser fills. `listener` is called from the event loop, while `place` exists.
    void setPlace(QWidget* place, MouseListener listener);

    void attachBrowserWindow(IJSApiCefBrowser* browser);
    void resizeBrowserWindow(IJSApiCefBrowser* browser);
    static bool isBrowserVisible(IJSApiCefBrowser* browser);

    // Reports the mouse events over this browser until detach().
    void setBrowser(IJSApiCefBrowser* browser);
    void detach();

private:
    QPointer<QWidget> m_place;
    MouseListener m_listener;
    PageMouse m_mouse;
};
