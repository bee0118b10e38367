#pragma once

#include "web/engine/host/IJSApiCefService.h"

#include <QObject>
#include <QPointer>

class KCefViewPrivate;
class QMouseEvent;

// Gives the widget that a browser draws in its place inside the web view, and tells the view of the mouse
// there. Belongs to the browser's client.
class WindowWinHandler : public QObject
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

    bool eventFilter(QObject* watched, QEvent* event) override;

private:
    // Engines draw in a widget inside their own, which they may replace.
    void watch(QObject* widget);
    void tellOfMouse(const QWidget* widget, const QMouseEvent& event);

    QPointer<KCefViewPrivate> m_view;
    QPointer<QWidget> m_widget;
};
