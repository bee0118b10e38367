#pragma once

#include "web/engine/KJSCefClientDefault.h"
#include "web/engine/host/IMAVJSCore.h"

class KxJsapiBrowserWidget;

// The client of a browser widget's browser, which notifies the widget of what happens in it. If a page opens
// a window, the window's client exists before its widget. When the widget is attached, it is notified of the
// events that it has missed.
class KxJsapiBrowserWidgetPrivate : public KJSCefClientDefault
{
public:
    // The widget's rules for pages, in addition to those that all clients have.
    struct Wishes
    {
        bool isProtocolListed(const QString& url) const;

        QStringList scripts;   // that run in every page before its own
        QStringList protocols; // prefixes of URLs that pages can't open
        std::vector<KeyEvent> keys;
        std::function<void(const QUrl&, QMap<QString, QString>&)> addHeaders;
        bool allowPopup = false;
    };

    KxJsapiBrowserWidgetPrivate();

    // Notifies `widget` of the browser's events from now on. If `widget` is null, notifies nobody.
    void attachWidget(KxJsapiBrowserWidget* widget, QWidget* place);
    Wishes& wishes() { return m_wishes; }

    int browserId() const { return m_browserId; }
    IJSBrowserInfo* browserInfo() const;
    using KJSCefClientDefault::usePage;

    void OnAfterCreated(IJSApiCefBrowser* browser) override;
    void OnBeforeClose(IJSApiCefBrowser* browser) override;
    void OnRenderViewReady(IJSApiCefBrowser*) override;
    bool OnBeforePopup(IJSApiCefBrowser*, const Popup& popup, IJSApiCefClient** client) override;
    void OnLoadingStateChange(IJSApiCefBrowser*, bool isLoading, bool canGoBack, bool canGoForward) override;
    void OnLoadEnd(IJSApiCefBrowser*, IJSApiCefFrame* frame, int httpStatus) override;
    void OnLoadError(IJSApiCefBrowser*, IJSApiCefFrame* frame, int code, const QString& text,
                     const QString& url) override;
    void OnRenderProcessTerminated(IJSApiCefBrowser*, int status) override;
    bool OnBeforeBrowse(IJSApiCefBrowser*, IJSApiCefFrame* frame, IJSApiCefRequest* request,
                        bool isUserGesture, bool isRedirect) override;
    void OnBeforeResourceLoad(IJSApiCefBrowser*, IJSApiCefFrame*, IJSApiCefRequest* request) override;
    void OnTitleChange(IJSApiCefBrowser*, const QString& title) override;
    void OnFaviconChange(IJSApiCefBrowser*, const QIcon& icon) override;
    bool OnPreKeyEvent(IJSApiCefBrowser*, const KeyEvent& event) override;
    bool OnBeforeContextMenu(IJSApiCefBrowser*, const MenuPlace& place) override;

protected:
    void onPageReady() override;
    void onFilesDragged(const QStringList& files) override;

private:
    // Events that happened before the widget was attached.
    struct Missed
    {
        QString url; // of the last page
        bool isClosed = false;
        bool isTerminated = false;
        int terminationStatus = 0;
        bool hasFailed = false;
        int errorCode = 0;
        QString errorText;
        QString failedUrl;
        bool isLoaded = false;
    };

    void tellMissed();

    QPointer<KxJsapiBrowserWidget> m_widget;
    // The widget of the page that has opened this browser's window.
    QPointer<KxJsapiBrowserWidget> m_opener;
    Wishes m_wishes;
    int m_browserId = -1;
    Missed m_missed;
    BrowserProfileInfo m_profile;
};
