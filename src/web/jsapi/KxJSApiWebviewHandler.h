#pragma once

#include "web/bridge/dispatch/KxWebViewJSApiHandler.h"

// Handles "common.webview", with which a page controls its view, its window and the clipboard.
class CORVANE_EXPORT KxJSApiWebviewHandler : public KxWebViewJSApiHandler
{
    Q_OBJECT

public:
    using KxWebViewJSApiHandler::KxWebViewJSApiHandler;

public Q_SLOTS:
    virtual void setFullScreen(KxWebViewJSContext& context);
    virtual void refresh(KxWebViewJSContext& context);
    virtual void setClipboardData(KxWebViewJSContext& context);
    // Returns the clipboard's contents. For the suite's own pages only, because the contents can be from any
    // program.
    virtual void getClipboardData(KxWebViewJSContext& context);
    // Adds an area by which the user can drag the window, in the page's pixels.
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
