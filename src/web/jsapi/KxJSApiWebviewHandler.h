#pragma once

#include "web/bridge/dispatch/KxWebViewJSApiHandler.h"

// "common.webview": what a page does with its view, with the window around it and with the clipboard.
class CORVANE_EXPORT KxJSApiWebviewHandler : public KxWebViewJSApiHandler
{
    Q_OBJECT

public:
    using KxWebViewJSApiHandler::KxWebViewJSApiHandler;

public Q_SLOTS:
    virtual void setFullScreen(KxWebViewJSContext& context);
    virtual void refresh(KxWebViewJSContext& context);
    virtual void setClipboardData(KxWebViewJSContext& context);
    // For the suite's own pages: what is there may come from any program.
    virtual void getClipboardData(KxWebViewJSContext& context);
    // Places by which the user can drag the window, in the page's own pixels.
    virtual void addDragArea(KxWebViewJSContext& context);
    virtual void clearDragArea(KxWebViewJSContext& context);
    virtual void minimize(KxWebViewJSContext& context);
    virtual void maximize(KxWebViewJSContext& context);
    virtual void resize(KxWebViewJSContext& context);
    virtual void show(KxWebViewJSContext& context);
    virtual void hide(KxWebViewJSContext& context);
    virtual void close(KxWebViewJSContext& context);
    virtual void getWindowClassName(KxWebViewJSContext& context);

private:
    QWidget* getWebViewWindow() const;
};
