#pragma once

#include "web/engine/KJSCefClientDefault.h"

#include <QPointer>

class WebView;

// Hears what the browser does and tells the web view: of news from the event loop, so that whoever hears them
// may delete the view; of questions at once. View and browser own it together.
class BrowserEvents : public KJSCefClientDefault
{
public:
    // Null: nobody hears of this browser any more.
    void setView(WebView* view) { m_view = view; }

    void OnAfterCreated(IJSApiCefBrowser* browser) override;
    void OnBeforeClose(IJSApiCefBrowser*) override;
    void OnRenderViewReady(IJSApiCefBrowser*) override;
    bool OnBeforePopup(IJSApiCefBrowser*, const Popup& popup, IJSApiCefClient** client) override;
    QSize GetPopupSize(IJSApiCefBrowser*) override;
    void OnLoadStart(IJSApiCefBrowser*, IJSApiCefFrame* frame) override;
    void OnDocumentReady(IJSApiCefBrowser*) override;
    void OnLoadEnd(IJSApiCefBrowser*, IJSApiCefFrame* frame, int httpStatus) override;
    void OnLoadError(IJSApiCefBrowser*, IJSApiCefFrame* frame, int code, const QString& text,
                     const QString& url) override;
    QString OnBeforeDownload(IJSApiCefBrowser*, const Download& download) override;
    bool OnDownloadUpdated(IJSApiCefBrowser*, const Download& download) override;
    void OnRenderProcessTerminated(IJSApiCefBrowser*, int status) override;
    bool OnBeforeBrowse(IJSApiCefBrowser*, IJSApiCefFrame* frame, IJSApiCefRequest* request,
                        bool isUserGesture, bool isRedirect) override;
    void OnBeforeResourceLoad(IJSApiCefBrowser*, IJSApiCefFrame*, IJSApiCefRequest* request) override;
    void OnResourceLoadComplete(IJSApiCefBrowser*, const QString& url, bool hasCome) override;
    void GetResourceHandler(IJSApiCefBrowser*, IJSApiCefFrame*, IJSApiCefRequest* request,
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
    bool OnDragEnter(IJSApiCefBrowser*, const QStringList& files) override;
    bool OnSetFocus(IJSApiCefBrowser*) override;
    bool OnRequestMediaAccessPermission(IJSApiCefBrowser*, IJSApiCefFrame* frame, const QString& origin,
                                        quint32 permissions, std::function<void(quint32)> answer) override;

private:
    template<typename News>
    void tell(News news);

    QPointer<WebView> m_view;
};
