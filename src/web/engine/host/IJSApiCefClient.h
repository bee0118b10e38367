#pragma once

#include "web/engine/host/IJSApiCefBrowser.h"

#include <QRect>
#include <QStringList>

class IJSApiResourceHandler;
class QIcon;

// Gets the events of a browser. Functions that aren't overridden do nothing and refuse nothing. GUI thread
// only.
class IJSApiCefClient : public IUnknown
{
public:
    static constexpr GUID iid{"C682C232-1010-4949-854B-BADC0CE69B88"};

    struct KeyEvent
    {
        qint32 type = 0; // 0 raw press, 1 press, 2 release, 3 character
        qint32 modifiers = 0;
        qint32 keyCode = 0;
    };
    // A window that a page wants to open.
    struct Popup
    {
        QString url;
        QString frameName;
        int disposition = 0;
        bool isUserGesture = false;
        QRect geometry;
    };
    struct Download
    {
        quint32 id = 0;
        QString url;
        QString fileName;
        QString mimeType;
        qint64 receivedSize = 0;
        qint64 totalSize = -1; // if unknown
        bool isFinished = false;
        bool isFailed = false;
    };
    // The place where the user opens a context menu.
    struct MenuPlace
    {
        QPoint position; // in the page's widget
        QString linkUrl;
        QString mediaUrl;
        QString selectedText;
        bool isEditable = false;
    };

    virtual void OnAfterCreated(IJSApiCefBrowser*) {}
    virtual void OnBeforeClose(IJSApiCefBrowser*) {}
    // Called when the process that draws the pages has started.
    virtual void OnRenderViewReady(IJSApiCefBrowser*) {}
    // Called before a page opens a window. If it returns true, the engine doesn't show the window: its
    // browser gets the client that was set, or is closed if none was.
    virtual bool OnBeforePopup(IJSApiCefBrowser*, const Popup&, IJSApiCefClient**) { return false; }
    // Returns the size of windows that the engine shows and for which the page didn't specify one. If it is
    // empty, the engine decides.
    virtual QSize GetPopupSize(IJSApiCefBrowser*) { return {}; }

    virtual void OnLoadingStateChange(IJSApiCefBrowser*, bool /*isLoading*/, bool /*canGoBack*/,
                                      bool /*canGoForward*/)
    {}
    virtual void OnLoadStart(IJSApiCefBrowser*, IJSApiCefFrame*) {}
    // Called when the page's document is complete. Images may still be loading.
    virtual void OnDocumentReady(IJSApiCefBrowser*) {}
    virtual void OnLoadEnd(IJSApiCefBrowser*, IJSApiCefFrame*, int /*httpStatus*/) {}
    virtual void OnLoadError(IJSApiCefBrowser*, IJSApiCefFrame*, int /*code*/, const QString& /*text*/,
                             const QString& /*url*/)
    {}
    // Called before a download starts. Return the path to save it to, or an empty string to refuse it.
    virtual QString OnBeforeDownload(IJSApiCefBrowser*, const Download&) { return {}; }
    // Called when a download has progressed or ended. Return false to cancel it.
    virtual bool OnDownloadUpdated(IJSApiCefBrowser*, const Download&) { return true; }
    virtual void OnRenderProcessTerminated(IJSApiCefBrowser*, int /*status*/) {}

    // Called before a frame loads another page. Return true to prevent that.
    virtual bool OnBeforeBrowse(IJSApiCefBrowser*, IJSApiCefFrame*, IJSApiCefRequest*, bool /*isUserGesture*/,
                                bool /*isRedirect*/)
    {
        return false;
    }
    // Called before a request is sent. The headers can be changed.
    virtual void OnBeforeResourceLoad(IJSApiCefBrowser*, IJSApiCefFrame*, IJSApiCefRequest*) {}
    // Called before a request is sent. Set the last argument to answer the request in place of the server.
    virtual void GetResourceHandler(IJSApiCefBrowser*, IJSApiCefFrame*, IJSApiCefRequest*,
                                    IJSApiResourceHandler**)
    {}

    // Called when a part of the page has loaded, or couldn't be loaded for an element that needs it.
    virtual void OnResourceLoadComplete(IJSApiCefBrowser*, const QString& /*url*/, bool /*hasCome*/) {}

    virtual void OnUncaughtException(IJSApiCefBrowser*, const QString& /*message*/, const QString& /*source*/,
                                     int /*line*/, int /*column*/)
    {}

    virtual void OnTitleChange(IJSApiCefBrowser*, const QString&) {}
    virtual void OnAddressChange(IJSApiCefBrowser*, IJSApiCefFrame*, const QString&) {}
    virtual void OnFaviconURLChange(IJSApiCefBrowser*, const QStringList&) {}
    virtual void OnFaviconChange(IJSApiCefBrowser*, const QIcon&) {}
    virtual void OnFullscreenModeChange(IJSApiCefBrowser*, bool) {}
    virtual void OnConsoleMessage(IJSApiCefBrowser*, const QString& /*message*/, const QString& /*source*/,
                                  int /*line*/)
    {}

    // Called before the page gets a key event. Return true to withhold it.
    virtual bool OnPreKeyEvent(IJSApiCefBrowser*, const KeyEvent&) { return false; }
    // Called when the page hasn't used a key event.
    virtual void OnKeyEvent(IJSApiCefBrowser*, const KeyEvent&) {}
    // Called before the engine shows its context menu. Return true to prevent that.
    virtual bool OnBeforeContextMenu(IJSApiCefBrowser*, const MenuPlace&) { return false; }
    // Called when files are dragged over the page. Return true to refuse them.
    virtual bool OnDragEnter(IJSApiCefBrowser*, const QStringList& /*files*/) { return false; }
    // Called before the page gets the keyboard focus. Return true to refuse it.
    virtual bool OnSetFocus(IJSApiCefBrowser*) { return false; }
    // Called when the page has changed the areas that move its window, and the holes in them that don't.
    virtual void OnDraggableRegionsChanged(IJSApiCefBrowser*, const QList<QRect>& /*areas*/,
                                           const QList<QRect>& /*holes*/)
    {}
    // Called when a page requests the camera, microphone or screen. Return true and call the function with
    // the granted permissions, immediately or later. The bits are those of
    // KxWebViewWidget::requestMediaAccessPermission().
    virtual bool OnRequestMediaAccessPermission(IJSApiCefBrowser*, IJSApiCefFrame*, const QString& /*origin*/,
                                                quint32 /*permissions*/, std::function<void(quint32 allowed)>)
    {
        return false;
    }
    // Called when a load has ended without replacing the page, because it was a download, was for another
    // program or was cancelled.
    virtual void OnPageStays(IJSApiCefBrowser*) {}
};

// Answers the calls of window.cefQuery() in pages.
class IJSApiCefMessageRouterBrowserSideHandler : public IUnknown
{
public:
    static constexpr GUID iid{"994E5845-DB70-48C0-AC7A-0C1D2DBC4E5B"};

    struct Callback
    {
        std::function<void(const QString& answer)> success;
        std::function<void(int code, const QString& message)> failure;
    };

    // Handles a request and calls `callback` with the answer. Returns false if the request isn't known.
    virtual bool OnQuery(IJSApiCefBrowser* browser, IJSApiCefFrame* frame, qint64 queryId,
                         const QString& request, bool isPersistent, const Callback& callback) = 0;
    virtual void OnQueryCanceled(IJSApiCefBrowser*, IJSApiCefFrame*, qint64 /*queryId*/) {}
};
