/*
 * Turns the callbacks of a view's browser into calls on a WebView. The view creates this object,
 * passes itself to setView(), and then asks for the browser through the base class. Overrides that
 * return a value or fill an out-parameter, such as GetResourceHandler(), answer a question while
 * the browser waits. On closing, the view first sets a null view and then closes the browser, so
 * whatever the closing triggers no longer reaches it.
 */
#pragma once

#include "web/engine/KJSCefClientDefault.h"

class WebView;

// The client of a web view's browser. Notifies the view from the event loop, so that receivers may delete the
// view. Calls for which the browser needs a result are passed on immediately.
class BrowserEvents : public KJSCefClientDefault
{
public:
    // If `view` is null, nobody is notified any more.
    void setView(WebView* view);
    using KJSCefClientDefault::usePage;

    void OnAfterCreated(IJSApiCefBrowser* browser) override;
    void OnBeforeClose(IJSApiCefBrowser* browser) override;
    void OnRenderViewReady(IJSApiCefBrowser*) override;
    // The client of the new window goes out through `client`. WebView::makeWindow() provides one,
    // which belongs to a view that waits for its browser instead of creating it.
    bool OnBeforePopup(IJSApiCefBrowser*, const Popup& popup, IJSApiCefClient** client) override;
    QSize GetPopupSize(IJSApiCefBrowser*) override;
    void OnLoadStart(IJSApiCefBrowser*, IJSApiCefFrame* frame) override;
    void OnDocumentReady(IJSApiCefBrowser*) override;
    void OnLoadEnd(IJSApiCefBrowser*, IJSApiCefFrame* frame, int httpStatus) override;
    void OnLoadError(IJSApiCefBrowser*, IJSApiCefFrame* frame, int code, const QString& text,
                     const QString& url) override;
    // The browser needs the path at once, although the host may decide later. That is why
    // Downloads::pathFor() can give a temporary path; an empty one cancels the download.
    QString OnBeforeDownload(IJSApiCefBrowser*, const Download& download) override;
    bool OnDownloadUpdated(IJSApiCefBrowser*, const Download& download) override;
    void OnPageStays(IJSApiCefBrowser*) override;
    void OnRenderProcessTerminated(IJSApiCefBrowser*, int status) override;
    bool OnBeforeBrowse(IJSApiCefBrowser* browser, IJSApiCefFrame* frame, IJSApiCefRequest* request,
                        bool isUserGesture, bool isRedirect) override;
    void OnBeforeResourceLoad(IJSApiCefBrowser*, IJSApiCefFrame*, IJSApiCefRequest* request) override;
    void OnResourceLoadComplete(IJSApiCefBrowser*, const QString& url, bool hasCome) override;
    void GetResourceHandler(IJSApiCefBrowser*, IJSApiCefFrame* frame, IJSApiCefRequest* request,
                            IJSApiResourceHandler** handler) override;
    void OnUncaughtException(IJSApiCefBrowser*, const QString& message, const QString& source, int line,
                             int column) override;
    void OnTitleChange(IJSApiCefBrowser*, const QString& title) override;
    void OnAddressChange(IJSApiCefBrowser*, IJSApiCefFrame*, const QString& url) override;
    void OnFullscreenModeChange(IJSApiCefBrowser*, bool on) override;
    void OnConsoleMessage(IJSApiCefBrowser*, const QString& message, const QString& source,
                          int line) override;
    bool OnPreKeyEvent(IJSApiCefBrowser*, const KeyEvent& event) override;
    void OnKeyEvent(IJSApiCefBrowser*, const KeyEvent& event) override;
    bool OnBeforeContextMenu(IJSApiCefBrowser*, const MenuPlace& place) override;

protected:
    void onPageReady() override;
    void onFilesDragged(const QStringList& files) override;
    void onMediaRequest(bool isMainFrame, qint64 frameId, const QString& origin, quint32 permissions,
                        int requestId) override;

private:
    // Becomes null by itself when the view is destroyed, so a notification still waiting in the
    // event loop can notice that its receiver is gone.
    QPointer<WebView> m_view;
};
