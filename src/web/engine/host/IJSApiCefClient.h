#pragma once

#include "web/engine/host/IJSApiCefBrowser.h"

#include <QRect>
#include <QStringList>

class IJSApiResourceHandler;
class QIcon;

// What the engine tells the owner of a browser, on the GUI thread. An owner overrides what it wants to know;
// the rest does nothing and refuses nothing.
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
    // A window that a page asks for.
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
        qint64 totalSize = -1; // unknown
        bool isFinished = false;
        bool isFailed = false;
    };
    // Where the user wants a menu.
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
    // The process that draws its pages is there.
    virtual void OnRenderViewReady(IJSApiCefBrowser*) {}
    // True takes the window away from the engine; the client given then owns its browser, and without one
    // there is no window.
    virtual bool OnBeforePopup(IJSApiCefBrowser*, const Popup&, IJSApiCefClient**) { return false; }
    // How large a window is that the engine keeps and the page gave no size; empty leaves it to the engine.
    virtual QSize GetPopupSize(IJSApiCefBrowser*) { return {}; }

    virtual void OnLoadingStateChange(IJSApiCefBrowser*, bool /*isLoading*/, bool /*canGoBack*/,
                                      bool /*canGoForward*/)
    {}
    virtual void OnLoadStart(IJSApiCefBrowser*, IJSApiCefFrame*) {}
    // The page's document can be worked with; its pictures may still be missing.
    virtual void OnDocumentReady(IJSApiCefBrowser*) {}
    virtual void OnLoadEnd(IJSApiCefBrowser*, IJSApiCefFrame*, int /*httpStatus*/) {}
    virtual void OnLoadError(IJSApiCefBrowser*, IJSApiCefFrame*, int /*code*/, const QString& /*text*/,
                             const QString& /*url*/)
    {}
    // The path to save to; an empty one refuses the download.
    virtual QString OnBeforeDownload(IJSApiCefBrowser*, const Download&) { return {}; }
    // False gives it up.
    virtual bool OnDownloadUpdated(IJSApiCefBrowser*, const Download&) { return true; }
    virtual void OnRenderProcessTerminated(IJSApiCefBrowser*, int /*status*/) {}

    // True refuses the page.
    virtual bool OnBeforeBrowse(IJSApiCefBrowser*, IJSApiCefFrame*, IJSApiCefRequest*, bool /*isUserGesture*/,
                                bool /*isRedirect*/)
    {
        return false;
    }
    // May change the headers.
    virtual void OnBeforeResourceLoad(IJSApiCefBrowser*, IJSApiCefFrame*, IJSApiCefRequest*) {}
    // A handler answers the request in place of a server.
    virtual void GetResourceHandler(IJSApiCefBrowser*, IJSApiCefFrame*, IJSApiCefRequest*,
                                    IJSApiResourceHandler**)
    {}

    // A part of the page has come, or an element misses it.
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

    // True keeps the key from the page.
    virtual bool OnPreKeyEvent(IJSApiCefBrowser*, const KeyEvent&) { return false; }
    virtual void OnKeyEvent(IJSApiCefBrowser*, const KeyEvent&) {}
    // True takes the place of the engine's menu.
    virtual bool OnBeforeContextMenu(IJSApiCefBrowser*, const MenuPlace&) { return false; }
    // True refuses.
    virtual bool OnDragEnter(IJSApiCefBrowser*, const QStringList& /*files*/) { return false; }
    virtual bool OnSetFocus(IJSApiCefBrowser*) { return false; }
    // Parts of the page by which its window can be moved, and parts of those by which it can't.
    virtual void OnDraggableRegionsChanged(IJSApiCefBrowser*, const QList<QRect>& /*areas*/,
                                           const QList<QRect>& /*holes*/)
    {}
    // The answer may come at once or later; permissions are those of requestMediaAccessPermission.
    virtual bool OnRequestMediaAccessPermission(IJSApiCefBrowser*, IJSApiCefFrame*, const QString& /*origin*/,
                                                quint32 /*permissions*/, std::function<void(quint32 allowed)>)
    {
        return false;
    }
};

// Answers window.cefQuery of a page.
class IJSApiCefMessageRouterBrowserSideHandler : public IUnknown
{
public:
    static constexpr GUID iid{"994E5845-DB70-48C0-AC7A-0C1D2DBC4E5B"};

    struct Callback
    {
        std::function<void(const QString& answer)> success;
        std::function<void(int code, const QString& message)> failure;
    };

    // False when the request isn't known here.
    virtual bool OnQuery(IJSApiCefBrowser* browser, IJSApiCefFrame* frame, qint64 queryId,
                         const QString& request, bool isPersistent, const Callback& callback) = 0;
    virtual void OnQueryCanceled(IJSApiCefBrowser*, IJSApiCefFrame*, qint64 /*queryId*/) {}
};
