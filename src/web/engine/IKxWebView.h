#pragma once

#include "web/engine/WebViewTypes.h"

#include <QIcon>
#include <QNetworkCookie>
#include <QWidget>

class KxWebViewWidget;

// A web view that the web-view library creates for a KxCefWebViewContainer. It is deleted with its widget, or
// after release(). Its operations do the same as those of KxAbstractWebViewContainer; those that the library
// doesn't override have no effect. GUI thread only.
class IKxWebView
{
public:
    // Hides the view, closes its browser and deletes the view later. Its owner gets no more signals.
    virtual void release() {}
    // Returns the widget that shows the page and emits the signals about it.
    virtual KxWebViewWidget* widget() { return nullptr; }
    // Returns the child widget that the engine draws the page in, or null if there is no browser. Each page
    // can have a different one.
    virtual QWidget* getOsrWidget() { return nullptr; }

    // Creates a browser that loads url and stores its data in the folder cachePath. If cachePath is empty,
    // nothing is stored.
    virtual void createBrowser(const QString& /*url*/, const QString& /*cachePath*/) {}
    // Sets the group of the next browser. Pages of one group share the group's storage.
    virtual void setBrowserGroupName(const QString& /*name*/) {}
    // Expects a browser that the page of another view opens, instead of creating one.
    virtual void awaitBrowser() {}
    // Loads url. If there is no browser yet, the last URL is loaded when the browser has arrived.
    virtual void loadUrl(const QString& /*url*/) {}
    virtual void loadUrlWithoutHistory(const QString& /*url*/) {}
    // Sets the object that the page can call. Only its slots jsAsynCall(QString) and cefInitialize(QString)
    // are used. Doesn't take ownership.
    virtual void setJavaScriptObject(QObject* /*object*/) {}

public: // Pages
    virtual void loadRequest(const QUrl& /*url*/, const QMap<QString, QString>& /*headers*/,
                             const QList<QByteArray>& /*body*/)
    {}
    virtual void loadString(const QString& /*html*/, const QString& /*url*/) {}
    virtual void reload(bool /*ignoresCache*/) {}
    virtual void stopLoad() {}
    virtual bool isLoading() { return {}; }
    virtual bool isBrowserCreated() { return {}; }
    virtual QUrl getMainFrameLoadedUrl() { return {}; }
    virtual QUrl getMainFrameScriptUrl() { return {}; }
    virtual QUrl getMainFrameNavigateUrl() { return {}; }
    virtual QString title() { return {}; }
    virtual QList<QIcon> favicons() { return {}; }
    virtual bool canGoBack() { return {}; }
    virtual bool canGoForward() { return {}; }
    virtual void goBack() {}
    virtual void goForward() {}
    virtual QString getCurrentErrorMessage() { return {}; }
    virtual void destroyLater() {}

public: // Scripts
    virtual void executeJavaScript(const QString& /*script*/) {}
    virtual bool addJsInjectInfo(const QString& /*name*/, const QString& /*script*/, const QString& /*url*/,
                                 bool /*isMainFrameOnly*/, const QStringList& /*allowed*/,
                                 const QStringList& /*refused*/)
    {
        return {};
    }
    virtual bool removeJsInjectInfo(const QString& /*name*/) { return {}; }
    virtual void clearAllJsInjectInfo() {}

public: // Requests
    virtual void setIgnoreSSLError(bool /*ignore*/) {}
    virtual void setAccessControlAllowAllOrigin(bool /*allow*/) {}
    virtual void setCustomHeaders(const QVariantMap& /*headers*/) {}
    virtual void addReliableProtocol(const QString& /*scheme*/) {}
    virtual bool isReliableProtocol(const QString& /*scheme*/) { return {}; }
    // Makes the widget also report the parts of pages, such as images. Applies from the next page.
    virtual void watchResources() {}
    virtual void addCustomScheme(const KxWebViewScheme& /*scheme*/) {}
    virtual bool addLocalResourceCache(const QList<QPair<QString, KxWebViewResourceProvider>>& /*providers*/)
    {
        return {};
    }
    virtual bool addLocalResourceCache(const QList<QPair<QString, QString>>& /*paths*/,
                                       KxWebViewResourceProviderType /*type*/)
    {
        return {};
    }
    virtual bool removeLocalResourceCache(const QList<QPair<QString, QString>>& /*paths*/) { return {}; }
    virtual void clearLocalResourceCache() {}
    virtual void addLocalFaviconCache(const QList<QPair<QString, QString>>& /*paths*/) {}
    virtual void removeLocalFaviconCache(const QList<QPair<QString, QString>>& /*paths*/) {}
    virtual void clearLocalFaviconCache() {}

public: // Cookies
    virtual void setCookie(const QString& /*url*/, const QNetworkCookie& /*cookie*/,
                           std::function<void(bool)> /*finished*/)
    {}
    virtual void deleteCookie(const QString& /*url*/, const QString& /*name*/,
                              std::function<void(int)> /*finished*/)
    {}
    virtual void retrieveCookie(const QString& /*url*/,
                                std::function<void(const QList<QNetworkCookie>&)> /*finished*/)
    {}
    virtual void clearCookie() {}
    virtual void setAutoAttachAuthCookies(bool /*on*/) {}
    virtual void forbidLocalCookieDB() {}

public: // Downloads and printing
    virtual void startDownload(const QString& /*url*/) {}
    virtual void
    setUpdateDownloadTaskCallback(std::function<void(const KxWebViewDownloadTaskInfo&)> /*updated*/)
    {}
    virtual void cancelDownloadTask(const QVector<int>& /*ids*/) {}
    virtual void printToPDF(const KxWebViewPrintToPDFSettings& /*settings*/, const QString& /*path*/,
                            std::function<void(const QString&, bool)> /*finished*/)
    {}
    virtual void printToPDF(const QString& /*path*/) {}

public: // Appearance and behaviour
    virtual void setZoomLevel(float /*level*/) {}
    virtual double getZoomLevel() { return 1; }
    virtual bool setWindowBackgroundColor(int /*red*/, int /*green*/, int /*blue*/) { return {}; }
    virtual void disableScrollBar(bool /*disable*/) {}
    virtual void disableXScrollBar(bool /*disable*/) {}
    virtual void disableYScrollBar(bool /*disable*/) {}
    virtual void findText(int /*id*/, const QString& /*text*/, bool /*forward*/, bool /*matchCase*/,
                          bool /*findNext*/)
    {}
    virtual void stopFinding(bool /*clearSelection*/) {}
    virtual void fullScreen(bool /*on*/) {}
    virtual bool isFullScreen() const { return {}; }
    virtual void interceptFullScreenModeChange(bool /*intercept*/) {}
    virtual void setPopupPolicy(KxWebViewPopupPolicy /*policy*/) {}
    // Sets the size of windows for which pages don't specify one.
    virtual void setPopupWinPresetSize(const QSize& /*size*/) {}
    virtual void interceptLinkClickedOnMainFrame(bool /*intercept*/) {}
    virtual void setFocusPolicy(KxWebViewFocusPolicy /*policy*/) {}
    virtual void focusInWebView(bool /*hasFocus*/) {}
    virtual void sendMouseMoveEvent(int /*x*/, int /*y*/, int /*modifiers*/) {}
    virtual void enablePaint(bool /*on*/) {}
    virtual void enableMediaPermissions(bool /*on*/) {}
    virtual void enableAllMediaPermissions(bool /*on*/) {}
    virtual bool setMediaPermissions(int /*id*/, bool /*allow*/, uint /*permissions*/) { return {}; }
    virtual void setEnableDrag(bool /*on*/) {}
    virtual void addDragArea(const QRect& /*area*/) {}
    virtual void addBlackDragArea(const QRect& /*area*/) {}
    virtual void clearDragArea() {}
    virtual void clearBlackDragArea() {}
    virtual bool isInDragArea(const QPoint& /*position*/) { return {}; }
    virtual bool isDragging() { return {}; }
    virtual QPoint deltaDragPos() { return {}; }

public: // The engine
    virtual KxWebViewRenderProcessAbnormalTermination getRenderProcessAbnormalTerminationStatus()
    {
        return -1;
    }
    virtual WId getCefContainerHandle() { return {}; }
    virtual void showWebDebugger() {}
    virtual void closeWebDebugger() {}
    virtual void inspectElement(const QPoint& /*position*/) {}
    virtual bool hasWebPageDebugger() { return {}; }
    virtual QVariantMap getBrowserTraceInfo() { return {}; }
    virtual void setBrowserTraceInfo(const QString& /*key*/, const QVariant& /*value*/) {}
    // Sets whether the notice that replaces a page whose browser or process has ended has a close button.
    virtual void showExceptionClose(bool /*show*/) {}

protected:
    ~IKxWebView() = default;
};
