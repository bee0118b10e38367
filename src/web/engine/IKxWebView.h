#pragma once

#include "web/engine/WebViewTypes.h"

#include <QIcon>
#include <QNetworkCookie>
#include <QWidget>

class KxWebViewWidget;

// A web view as the web-view library makes it, for the container that owns it. Operations mean what they mean
// in KxAbstractWebViewContainer; what a library doesn't override does nothing.
class IKxWebView
{
public:
    // The owner doesn't need it any more.
    virtual void release() {}
    // Shows the page, and tells what happens to it. The view goes with its widget.
    virtual KxWebViewWidget* widget() { return nullptr; }
    // The one inside it that the engine draws the page in, without a window of its own. A page may bring
    // another.
    virtual QWidget* getOsrWidget() { return nullptr; }

    // An empty folder keeps nothing.
    virtual void createBrowser(const QString& /*url*/, const QString& /*cachePath*/) {}
    // For the next browser: its pages share what they keep with those of the same group.
    virtual void setBrowserGroupName(const QString& /*name*/) {}
    // For a page that another view's page opens under the name that findClonedContainer knows.
    virtual void awaitBrowser() {}
    // Before there is a browser, the last address waits for it.
    virtual void loadUrl(const QString& /*url*/) {}
    virtual void loadUrlWithoutHistory(const QString& /*url*/) {}
    // Its slots jsAsynCall(QString) and cefInitialize(QString) are for pages; nothing else of it is.
    virtual void setJavaScriptObject(QObject* /*object*/) {}

    // Pages.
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

    // Scripts.
    virtual void executeJavaScript(const QString& /*script*/) {}
    virtual bool addJsInjectInfo(const QString& /*name*/, const QString& /*script*/, const QString& /*url*/,
                                 bool /*isMainFrameOnly*/, const QStringList& /*allowed*/,
                                 const QStringList& /*refused*/)
    {
        return {};
    }
    virtual bool removeJsInjectInfo(const QString& /*name*/) { return {}; }
    virtual void clearAllJsInjectInfo() {}

    // Requests.
    virtual void setIgnoreSSLError(bool /*ignore*/) {}
    virtual void setAccessControlAllowAllOrigin(bool /*allow*/) {}
    virtual void setCustomHeaders(const QVariantMap& /*headers*/) {}
    virtual void addReliableProtocol(const QString& /*scheme*/) {}
    virtual bool isReliableProtocol(const QString& /*scheme*/) { return {}; }
    // From now on the widget also tells of the parts of pages.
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

    // Cookies.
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

    // Downloads and paper.
    virtual void startDownload(const QString& /*url*/) {}
    virtual void
    setUpdateDownloadTaskCallback(std::function<void(const KxWebViewDownloadTaskInfo&)> /*updated*/)
    {}
    virtual void cancelDownloadTask(const QVector<int>& /*ids*/) {}
    virtual void printToPDF(const KxWebViewPrintToPDFSettings& /*settings*/, const QString& /*path*/,
                            std::function<void(const QString&, bool)> /*finished*/)
    {}
    virtual void printToPDF(const QString& /*path*/) {}

    // How it looks and behaves.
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
    // For windows that pages open without a size.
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

    // The engine.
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
    // A button on what stands in the place of a page whose browser or process has ended.
    virtual void showExceptionClose(bool /*show*/) {}

protected:
    ~IKxWebView() = default;
};
