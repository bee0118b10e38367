#pragma once

#include "web/engine/PageMouse.h"
#include "web/engine/host/IJSApiCefService.h"

#include <QPointer>

class KCefViewPrivate;

// Gives the widget that a browser draws in its place inside the web view, and tells the view of the mouse
// there. Belongs to the browser's client.
class WindowWinHandler
{
public:
    void setView(KCefViewPrivate* view) { m_view = view; }

    // Where the browser is to be made; nowhere without a view.
    JSApiWindowInfo getWindowInfo() const;
    void attachBrowserWindow(IJSApiCefBrowser* browser);
    void resizeBrowserWindow(IJSApiCefBrowser* browser);
    bool isBrowserVisible(IJSApiCefBrowser* browser) const;

    // Follows the mouse over this browser, until it is detached.
    void setBrowser(IJSApiCefBrowser* browser);
    void detach();

private:
    QPointer<KCefViewPrivate> m_view;
    PageMouse m_mouse;
};
